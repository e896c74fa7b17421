/*
 * Checks that `consoleUrl` prefers the order of the current buildings to that of the consoles,
 * falls back to the first console and encodes its name.
 */
import { expect, test } from 'vitest'
import { consoleUrl } from './console-url'

test.each([
  [['a', 'b'], ['b', 'a'], false, '/console/?bldg=b'],
  [['a', 'b'], ['c', 'b'], true, '/console/room/config/?bldg=b'],
  [['a&x=1', 'b'], [undefined, 'c'], false, '/console/?bldg=a%26x%3D1'],
  [[], ['a'], false, ''],
])(
  'with access to the consoles %j and the current buildings %j, links to the best match',
  (consoles, buildings, hasRoomPages, url) => {
    expect(consoleUrl(consoles, buildings, hasRoomPages)).toBe(url)
  },
)

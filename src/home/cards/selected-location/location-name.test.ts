/*
 * Checks the 32-character limit of `makeBreakable` with a 36-character name, and that one inner
 * space leaves the same name unchanged.
 */
import { expect, test } from 'vitest'
import { makeBreakable } from './location-name'

test.each([
  ['North/East,Wing|Conference-Room-4.12', 'North/\u00adEast,\u00adWing|\u00adConference-Room-4.12'],
  ['North/East,Wing|Conference Room-4.12', 'North/East,Wing|Conference Room-4.12'],
  ['North/East', 'North/East'],
])('only a long name without spaces gets soft hyphens: %s', (name, expected) => {
  expect(makeBreakable(name)).toBe(expected)
})

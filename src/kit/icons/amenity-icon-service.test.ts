/*
 * Checks how amenity kinds map to icon files and how fetched markup is cached. A table covers the
 * lookup, and a second test replaces the global `fetch` with a queue of prepared replies.
 */
import { on } from '../../base/events'
import { afterEach, expect, test, vi } from 'vitest'
import { AmenityIconService } from './amenity-icon-service'

afterEach(() => vi.unstubAllGlobals())

// `constructor` must count as unknown although plain objects inherit a property of that name.
// Kinds with a slash, a backslash or half a surrogate pair get the blank icon but are still not
// supported.
test.each([
  ['coffee-station', 'amenities/cafe.svg', true],
  ['atm--2', 'amenities/zorvik/atm.svg', true],
  ['mens-restroom', 'floorplan/mens.svg', true],
  ['', 'amenities/blank.svg', true],
  ['aquarium', 'amenities/aquarium.svg', false],
  ['constructor', 'amenities/constructor.svg', false],
  ['50% off?', 'amenities/50%25%20off%3F.svg', false],
  ['../../media/upload', 'amenities/blank.svg', false],
  ['..\\upload', 'amenities/blank.svg', false],
  ['half an emoji \ud83c', 'amenities/blank.svg', false],
])('the icon file for "%s" is %s', (kind, file, supported) => {
  expect(AmenityIconService.fetch(kind)).toBe(file)
  expect(AmenityIconService.supports(kind)).toBe(supported)
})

test('fetches and sanitizes an icon once, and fetches it again after a failure', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const reported = vi.fn()
  on('RavenService.captureException', reported)
  // Taken in this order: the first reply fails by its status, the second because its markup does
  // not start with `<svg`, and the third succeeds once sanitized.
  const files = [
    new Response('Not found', { status: 404 }),
    new Response('<html>Please sign in</html>'),
    new Response('<svg onload="steal()"><script>steal()</script><path d="M0 0h9"></path></svg>'),
  ]
  const request = vi.fn(() => Promise.resolve(files.shift()!))
  vi.stubGlobal('fetch', request)

  expect(await AmenityIconService.fetchAmenitySVG('gym')).toBeUndefined()
  expect(await AmenityIconService.fetchAmenitySVG('gym')).toBeUndefined()
  const svg = '<svg><path d="M0 0h9"></path></svg>'
  // Both calls start before either resolves and share one promise, so two failures and one success
  // make three requests.
  expect(await Promise.all([1, 2].map(() => AmenityIconService.fetchAmenitySVG('gym')))).toEqual([svg, svg])
  expect(request).toHaveBeenCalledTimes(3)
  expect(reported).toHaveBeenCalledTimes(2)
})

/*
 * Checks `isExcluded` for the current page itself, a page below it and an unrelated page, with no
 * exclusion and with each exclusion alone.
 */
import { expect, test } from 'vitest'
import { isExcluded } from './shortcuts'

test.each([
  [{}, [false, false, false]],
  [{ excludeCurrentPage: true }, [true, false, false]],
  [{ excludeChildPages: true }, [true, true, false]],
])('on the map page with %j, the map, directions and lighting shortcuts are hidden: %j', (exclusions, expected) => {
  const screens = ['app.location', 'app.location.directions', 'app.lighting'] as const
  expect(screens.map(screen => isExcluded(screen, 'app.location', exclusions))).toEqual(expected)
})

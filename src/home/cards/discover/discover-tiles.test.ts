/*
 * Checks which discover tiles a set of features produces, and in what order, with a new store for
 * each case.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import type { CurrentFeatures } from '../../../base/records/features'
import { useCurrentFeatures } from '../../../data/features/current-features-store'
import { discoverTiles } from './discover-tiles'

const on = { building: true }

// Rooms displace locations in the second case. In the third, hidden navigation removes floors and
// locations, and campus access alone is enough for amenities.
test.each<[CurrentFeatures, string]>([
  [{}, 'buildings floors locations'],
  [{ rooms: on, neighborhoods: on }, 'buildings floors rooms neighborhoods'],
  [{ hideNavigation: on, amenities: { campus: true } }, 'buildings amenities'],
])('with the features %j the tiles are: %s', (features, expected) => {
  setActivePinia(createPinia())
  useCurrentFeatures().replace(features)
  expect(discoverTiles().map(({ filter }) => filter)).toEqual(expected.split(' '))
})

/*
 * Tests the breadcrumbs of `usePlacePath` by filling the location, search and feature stores and
 * reading the computed steps. Each step becomes one string, in which "*" marks the step being
 * chosen and "(off)" a disabled one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import type { FeatureName } from '../../base/records/features'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import type { Floor, LocationDataBuilding } from '../../data/buildings/location-data'
import { useCurrentLocation, type Place } from '../../data/location/current-location-store'
import { useSearch } from '../../data/search/search-store'
import { usePlacePath } from './use-place-path'

beforeEach(() => setActivePinia(createPinia()))

const floor = (name: string, zones = {}) => ({ id: name, name, locationHash: zones }) as unknown as Floor
const building = { id: 'hq', fullname: 'Birch House', floors: [] } as unknown as LocationDataBuilding
/**
 * The floor in `seated` lists only "zr", so "Oak" is found only if the room zone's id is used
 * rather than "za".
 */
const zone = { zoneID: 'za', otherModeZones: { room: 'zr' } } as Place['zone']
const seated = { building, floor: floor('3', { zr: { zoneName: 'Oak' } }), zone }

// Choosing an earlier step turns the later ones into prompts, even though their names are known,
// but does not disable them. The capital in "Buildings" checks that the filter matches regardless
// of case.
test.each<[string, Place, { browsed?: Place; filter?: string; off?: FeatureName }, string[]]>([
  ['in a zone', seated, {}, ['Birch House', 'Floor 3', 'Oak']],
  [
    'on another floor',
    seated,
    { browsed: { building, floor: floor('5') } },
    ['Birch House', 'Floor 5', 'Select Location'],
  ],
  ['choosing a floor', seated, { filter: 'floors' }, ['Birch House', 'Select Floor*', 'Select Location']],
  ['choosing a building', seated, { filter: 'Buildings' }, ['Select Building*', 'Select Floor', 'Select Location']],
  ['in no zone', { building }, {}, ['Birch House', 'Select Floor (off)', 'Select Location (off)']],
  ['without a building', {}, {}, ['Select Building (off)', 'Select Floor (off)', 'Select Location (off)']],
  ['without maps', seated, { off: 'hideMap' }, ['Birch House']],
])('%s: builds the breadcrumbs for %j', (_, real, { browsed = null, filter = '', off }, path) => {
  useCurrentLocation().update({ real, browsed })
  useSearch().replaceParams({ filter })
  // Hiding the map removes the navigation, which leaves only the building step.
  if (off) useCurrentFeatures().replace({ [off]: { building: true } })
  expect(
    usePlacePath().value.map(
      ({ text, isCurrent, isDisabled }) => text + (isCurrent ? '*' : '') + (isDisabled ? ' (off)' : ''),
    ),
  ).toEqual(path)
})

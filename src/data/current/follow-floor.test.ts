/*
 * Exercises the layers, subscriptions and analytics of `followFloor` together, using one building
 * with three floors. The mocked `acquire` functions record current holds in a list, so each step
 * can compare exactly what is subscribed after the debounce.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { on } from '../../base/events'
import type { LocationBuilding } from '../../base/records/places'
import { useMapEntities } from '../app/map-entities-store'
import { useDesks } from '../desks-and-rooms/desks-store'
import { normalizeLocationData } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useRooms } from '../desks-and-rooms/rooms-store'
import { useCurrentLocation } from '../location/current-location-store'
import { followFloor } from './follow-floor'

const zone = { zoneID: 'za', shape: {} }
const building = normalizeLocationData(
  {
    id: 'b-hq',
    shortname: 'hq',
    floors: ['1', '2', '3'].map(name => ({
      id: `f${name}`,
      name,
      desks_available: name === '1',
      locations: { air: [zone] },
      amenities: [],
    })),
  } as unknown as LocationBuilding,
  false,
)
const [first, second, third] = building.floors

test('keeps the user’s floor subscribed while they browse others, and releases each subscription once', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  const holds: string[] = []
  const acquire = (kind: string) => (id: string) => {
    holds.push(kind + id)
    // Releasing twice would show up: `indexOf` would return -1, and `splice(-1, 1)` would remove
    // some other hold from the end of the list.
    return () => void holds.splice(holds.indexOf(kind + id), 1)
  }
  vi.spyOn(useDesks(), 'acquire').mockImplementation(acquire('desks '))
  vi.spyOn(useRooms(), 'acquire').mockImplementation(acquire('rooms '))
  const { update, resetPersistedLocation } = useCurrentLocation()
  const settle = async () => {
    // The watcher has to run first, because it starts the 500 ms timer that is then advanced.
    await nextTick()
    await vi.advanceTimersByTimeAsync(500)
    return [...holds]
  }

  const onProperties = vi.fn()
  on('tracker.updateSuperProperties', onProperties)
  // This must come before the data is set, since the watchers are not immediate and react to later
  // changes.
  followFloor()
  useLocationData().replaceBuilding(building, ['desks', 'air'])
  update({ real: { building, floor: first } })
  // The user's floor is also the displayed one, so the two ids collapse into a single hold.
  expect(await settle()).toEqual(['desks f1'])
  const { desks, air, light } = useMapEntities().layers
  expect([desks, air, light].map(({ available, enabled }) => [available, enabled])).toEqual([
    [true, true],
    [true, true],
    [false, false],
  ])

  const properties = { Building: 'hq', Floor: '1', Zone: undefined, 'Zone UID': undefined }
  // Building and floor changed together, and one watcher covers both, so a single event is
  // expected.
  expect(onProperties).toHaveBeenCalledExactlyOnceWith(properties)

  update({ browsed: { building, floor: second } })
  await nextTick()
  // The second floor is left before its 500 ms are over, so its timer is cleared and it is never
  // subscribed.
  update({ browsed: { building, floor: third } })
  expect(await settle()).toEqual(['desks f1', 'desks f3'])
  // Floor 3 has no desks, which disables the layer, yet `desks f3` is held because subscriptions
  // depend on what the building makes available.
  expect(useMapEntities().layers.desks.enabled).toBe(false)
  resetPersistedLocation()
  expect(await settle()).toEqual(['desks f1'])
  // The copy is a new object, so the building watcher fires. `calendarFeed` makes rooms available
  // and desks unavailable, which swaps the hold on `f1`.
  useLocationData().replaceBuilding({ ...building }, ['calendarFeed'])
  expect(await settle()).toEqual(['rooms f1'])
})

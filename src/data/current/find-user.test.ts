/*
 * Runs `findUser` against a status response combined with the last known building and zone, to
 * show which source wins and when the answer is still undefined.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import type { LocationDataBuilding } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import type { LocationInfo } from '../status/location-info'
import { useWhereami } from '../place/whereami-store'
import { findUser } from './find-user'

const floor = { id: 'f3', name: '3', locationHash: {}, amenities: [] }
const building = { id: 'hq', floors: [floor], floorHash: { 3: floor } } as unknown as LocationDataBuilding
const inZone = { zoneIsValid: true, floorName: '3', building: { id: 'hq' } } as LocationInfo

// `undefined` means "not known yet", whereas `{}` means the user is known to be nowhere. In the
// first row the status names `hq` and the last building is `bay`, so the status must win.
test.each<[string, info: LocationInfo, lastBuildingId: string, lastZoneId: string, found: object | undefined]>([
  ['in the zone of the status', inZone, 'bay', 'za-1', { building, floor, zone: inZone }],
  ['unknown while the status of their zone is loading', {}, 'hq', 'za-1', undefined],
  ['in the building when they have no zone', {}, 'hq', '', { building }],
  ['in the building when their zone is gone', { zoneIsValid: false }, 'hq', 'za-1', { building }],
  ['unknown until the building has loaded', { zoneIsValid: false }, 'bay', '', undefined],
  ['nowhere', { zoneIsValid: false }, '', '', {}],
])('the user is %s', (_, info, lastBuildingId, lastZoneId, found) => {
  setActivePinia(createPinia())
  // Just `hq` is loaded, so `bay` acts as a building whose data has not arrived.
  useLocationData().replaceBuilding(building, [])
  // The last row depends on `responded`: without a building id, `findUser` returns `{}` for that
  // status and undefined for others.
  useWhereami().$patch({ status: 'responded', lastBuildingId, lastZoneId })
  expect(findUser(info)).toEqual(found)
})

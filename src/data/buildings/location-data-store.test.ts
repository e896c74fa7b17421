/*
 * Tests the location data store through the functions that fill it, using a fake server and a
 * fresh Pinia for each test. The fixtures form a small campus with two buildings, whose ids and
 * zone positions are derived from the arguments, so that the expected results can be worked out
 * from them.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { useCurrentBuilding } from '../place/current-building-store'
import { campusDataBuilding, isBuildingIdInsideParent } from './campus'
import {
  fetchBuildingById,
  fetchCampusBuildings,
  fetchRelatedBuildings,
  getInfsoftFloorMapping,
} from './load-location-data'
import { useLocationData } from './location-data-store'

/**
 * A closed outline, 9 units wide and high. With `left` 0 and 10, the two zones of a floor span x
 * from 0 to 9 and from 10 to 19.
 */
const square = (left: number) => ({
  type: 'Polygon',
  coordinates: [[[left, 0], [left + 9, 0], [left + 9, 9], [left, 9], [left, 0]]], // prettier-ignore
})
const building = (id: string, level: number) => ({
  id,
  shortname: id,
  campusBuildingId: 'campus',
  floors: [
    {
      id: `f-${id}`,
      name: '1',
      indoor_position_level_id: level,
      locations: { air: [0, 10].map(left => ({ zoneID: `za-${id}-${left}`, shape: square(left) })) },
    },
  ],
})
/**
 * Has no `campusBuildingId`, so it does not count among its own buildings. It alone carries a
 * positioning configuration.
 */
const campus = {
  id: 'campus',
  shortname: 'campus',
  spaceConfigs: [{ name: 'indoor_position_config', client: { a: 1 } }],
}

test('keeps a zone without a shape, and its floor', async () => {
  setActivePinia(createPinia())
  const floors = [{ id: 'f1', name: '1', locations: { air: [{ zoneID: 'za1' }, { zoneID: 'za2', shape: null }] } }]
  fakeServer({ 'GET /location_data/annex/': { building: { id: 'annex', shortname: 'annex', floors } } })
  await fetchBuildingById('annex')
  expect(Object.keys(useLocationData().floors['f1']!.locationHash)).toEqual(['za1', 'za2'])
  // Zones without a shape are skipped in the search, and do not make it fail.
  expect(useLocationData().findZoneForDesk({ x: 1, y: 1, floorId: 'f1' })).toBeUndefined()
})

test('loads a building and its campus, and keeps zones indexed after switching buildings', async () => {
  setActivePinia(createPinia())
  const server = fakeServer({
    'GET /location_data/hq/': { building: building('hq', 3) },
    'GET /location_data/bay/': { building: building('bay', 4) },
    'GET /location_data/?campus=campus': { buildings: [campus, building('bay', 4), building('hq', 3)] },
  })
  const data = useLocationData()
  await fetchBuildingById('hq')
  await fetchRelatedBuildings()
  // The user's building is not set yet, so `campusId()` is null and the function returns early.
  // The one request is that for `hq`.
  expect(server.requests, 'no campus request while the campus is unknown').toHaveLength(1)
  useCurrentBuilding().replace({ id: 'hq', campusBuildingId: 'campus' })
  // As long as no other buildings are loaded, the mapping falls back to the floors of the user's
  // own building.
  expect(getInfsoftFloorMapping()).toEqual({ 'f-hq': 3 })
  await fetchRelatedBuildings()
  expect(getInfsoftFloorMapping()).toEqual({ 'f-bay': 4, 'f-hq': 3 })
  expect(campusDataBuilding()?.id).toBe('campus')
  // `annex` is left out because only loaded buildings can be matched to a parent.
  expect(['campus', 'bay', 'annex'].filter(id => isBuildingIdInsideParent('campus', id))).toEqual(['campus', 'bay'])
  // `hq` has no configuration of its own and gets that of its campus.
  expect(data.firstIndoorPositionSpaceConfig('hq')).toEqual({ a: 1 })
  // x = 14 lies between 10 and 19, hence in the second zone.
  expect(data.findZoneForDesk({ x: 14, y: 4, floorId: 'f-hq' })?.zoneID).toBe('za-hq-10')
  await fetchBuildingById('bay')
  // The floor index follows the building loaded last, while the zone index below still knows the
  // zones of `hq`.
  expect(Object.keys(data.floors)).toEqual(['f-bay'])
  expect(data.verboseLocationIDHash!['za-hq-10']?.building.shortname).toBe('hq')
})

test('shows the loading layer for 3 seconds at most while the campus loads, and still uses a late response', async () => {
  setActivePinia(createPinia())
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  useCurrentBuilding().replace({ id: 'hq', campusBuildingId: 'campus' })
  const respondLate = fakeServer({}).deferReply('GET /location_data/?campus=campus')
  const loaded = fetchRelatedBuildings()
  const data = useLocationData()
  expect(data.showLoading).toBe(true)
  // The layer waits for the response or for 3 seconds, whichever ends first. The request itself
  // stays open.
  await vi.advanceTimersByTimeAsync(3000)
  expect(data.showLoading).toBe(false)
  respondLate({ buildings: [campus] })
  await loaded
  expect(data.findBuilding('campus')).toBeDefined()
})

test('lists the buildings of a campus, or none if the request fails', async () => {
  setActivePinia(createPinia())
  const buildings = [{ id: 'hq', shortname: 'hq', fullname: 'Birch House' }]
  fakeServer({ 'GET /campus/park/buildings/': { campus: { buildings } }, 'GET /campus/gone/buildings/': 404 })
  await fetchCampusBuildings('park')
  expect(useLocationData().buildingsInCampus).toMatchObject(buildings)
  // A failure replaces the previous list, so the names of another campus do not remain.
  await fetchCampusBuildings('gone')
  expect(useLocationData().buildingsInCampus).toEqual([])
})

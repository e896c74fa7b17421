/*
 * Runs the stores for the current building, whereami and the features against a fake server, to
 * check what survives a move, a late response or a failed request. `followPlace` links them: a
 * whereami response triggers the building fetch, and a changed building id refetches the features.
 * Tests that need this chain call it first; the others drive a single store or
 * `setCurrentBuilding` directly. Each test gets new stores and a new server, whose replies it can
 * replace or hold back.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { hasCoworkersAccess } from '../features/current-feature'
import { useCurrentFeatures } from '../features/current-features-store'
import type { KnownLocation } from '../status/location-info'
import { CurrentBuilding } from '../current/current-building'
import { useCurrentBuilding } from './current-building-store'
import { useCurrentLocation } from '../location/current-location-store'
import { followPlace, setCurrentBuilding } from './place'
import { useWhereami } from './whereami-store'

const hq = {
  id: 'b-hq',
  fullname: 'Birch House',
  floors: [
    { id: 'f10', name: '10' },
    { id: 'f2', name: '2' },
  ],
}
let server: ReturnType<typeof fakeServer>

beforeEach(() => {
  setActivePinia(createPinia())
  server = fakeServer({
    'GET /whereami/': { lastBuildingId: 'b-hq' },
    'GET /current_features/': {},
    'GET /building/b-hq/': hq,
    'GET /building/b-works/': { id: 'b-works', fullname: 'Birch Works', portfolio: null, nonWorkingDays: [6, 7] },
    'POST /building/b-works/': {},
  })
})

test('loads the new building after a move and ignores a stale response for the old one', async () => {
  followPlace()
  const building = useCurrentBuilding()
  await useWhereami().fetch()
  await vi.waitFor(() => expect(building.data.fullname).toBe('Birch House'))
  // The reply lists floor 10 first, and plain text order would leave it there.
  expect(building.sortedFloors.map(floor => floor.name)).toEqual(['2', '10'])
  // The watcher skips the change from an empty id to the first building.
  expect(server.requests, 'loading the first building does not refetch the features').not.toContain(
    'GET /current_features/',
  )

  const respondLate = server.deferReply('GET /building/b-hq/')
  // Not awaited, because its response is held back until `respondLate` runs. By then the fetch for
  // b-works is newer, so the request guard discards this one.
  void building.fetch('b-hq')
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  await setCurrentBuilding('b-works')
  await vi.waitFor(() => expect(building.data.fullname).toBe('Birch Works'))
  respondLate(hq)
  // Lets the late response pass through its promise chain; without this wait the check could run
  // before the store had a chance to apply it.
  await new Promise(resolve => setTimeout(resolve))
  // The null portfolio becomes an empty object, and the missing increment gets its default.
  expect(building.data).toMatchObject({ fullname: 'Birch Works', portfolio: {}, deskReservationIncrement: 'daily' })
})

test('a page that holds a building keeps its settings while the user moves', async () => {
  followPlace()
  const building = useCurrentBuilding()
  await building.fetch('b-hq')
  const release = building.hold()
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  await setCurrentBuilding('b-works')
  // `setCurrentBuilding` resolves after the whereami response, but the building fetch that this
  // starts is not awaited there.
  await building.awaitFetch()
  expect(building.data.fullname).toBe('Birch House')
  release()
  expect(building.data.fullname).toBe('Birch Works')
})

test('selecting the current building again sends a request only if the user has a zone', async () => {
  server.replies['POST /building/b-hq/'] = {}
  await useWhereami().fetch()
  // Drops the whereami request from the log, so that only requests made by the selection count.
  server.requests.length = 0
  await CurrentBuilding.set('b-hq')
  expect(server.requests).toEqual([])
  useCurrentLocation().update({ real: { zone: { zoneID: 'za-1' } as KnownLocation } })
  await CurrentBuilding.set('b-hq')
  expect(server.requests[0]).toBe('POST /building/b-hq/')
})

test('ignores a stale whereami response', async () => {
  const whereami = useWhereami()
  const respondLate = server.deferReply('GET /whereami/')
  const late = whereami.fetch()
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  await whereami.fetch()
  respondLate({ lastBuildingId: 'b-hq' })
  // A stale success resolves without writing anything, so this promise still settles normally.
  await late
  expect(whereami.lastBuildingId).toBe('b-works')
})

test('a failed whereami poll keeps the last known building', async () => {
  const whereami = useWhereami()
  await whereami.fetch()
  server.replies['GET /whereami/'] = 502
  // The error reaches the caller even though the ids stay as they were.
  await expect(whereami.fetch()).rejects.toThrow()
  expect(whereami.lastBuildingId).toBe('b-hq')
})

test('ignores a stale features response after the building changes', async () => {
  const features = useCurrentFeatures()
  const respondLate = server.deferReply('GET /current_features/')
  // The move below refetches the features, which makes this pending request the older of the two.
  void features.fetch()
  server.replies['GET /current_features/'] = { desks: { building: true } }
  await setCurrentBuilding('b-works')
  await vi.waitFor(() => expect(features.known).toBe(true))
  respondLate({ rooms: { building: true } })
  await new Promise(resolve => setTimeout(resolve))
  expect(features.features).toEqual({ desks: { building: true } })
})

test('an empty building id resets to the defaults without sending a request', async () => {
  const building = useCurrentBuilding()
  await building.fetch('b-hq')
  // Building the address throws for an empty id before any request is made. The store treats that
  // as a failed load of a different building, hence the reset.
  await building.fetch('')
  expect(building).toMatchObject({ loaded: false, data: { id: '', roomAdvanceBookingPeriod: 1 } })
  expect(server.requests).toEqual(['GET /building/b-hq/'])
})

test('normalizes malformed features', async () => {
  const features = useCurrentFeatures()
  server.replies['GET /current_features/'] = {
    desks: { building: 1, location: 'maybe' },
    rooms: 'yes',
    coworkers: { building: true },
  }
  // Two simultaneous calls share one request.
  await Promise.all([features.fetch(), features.fetch()])
  expect(server.requests).toHaveLength(1)
  expect(features).toMatchObject({ known: true, features: { desks: { building: true, location: false }, rooms: {} } })
  expect(hasCoworkersAccess(), 'also requires organization access').toBe(false)
})

test('a failed poll keeps the features; after a move it keeps only the restrictions', async () => {
  const features = useCurrentFeatures()
  const hideMap = { building: true }
  server.replies['GET /current_features/'] = { desks: { building: true }, hideMap }
  await features.fetch()
  server.replies['GET /current_features/'] = 502
  await features.fetch()
  expect(features.features).toEqual({ desks: { building: true }, hideMap })
  // Unlike `fetch`, a failed `refetch` drops the granted desks and keeps only `hideMap`, which
  // restricts.
  await features.refetch()
  expect(features.features).toEqual({ hideMap })
})

test('a failed poll keeps the settings of the same building only', async () => {
  const building = useCurrentBuilding()
  await building.fetch('b-hq')
  server.replies['GET /building/b-hq/'] = server.replies['GET /building/b-works/'] = 502
  await building.fetch('b-hq')
  expect(building).toMatchObject({ loaded: true, data: { fullname: 'Birch House' } })
  // The id differs from that of the loaded building, so the failure resets the data instead of
  // keeping it.
  await building.fetch('b-works')
  expect(building).toMatchObject({ loaded: false, data: { fullname: '' } })
})

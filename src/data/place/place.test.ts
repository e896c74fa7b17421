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

test('a move shows the new building, and a late answer about the old one changes nothing', async () => {
  followPlace()
  const building = useCurrentBuilding()
  await useWhereami().fetch()
  await vi.waitFor(() => expect(building.data.fullname).toBe('Birch House'))
  expect(building.sortedFloors.map(floor => floor.name)).toEqual(['2', '10'])
  expect(server.asked, 'the first building brings no features of its own').not.toContain('GET /current_features/')

  const answerLate = server.answerLate('GET /building/b-hq/')
  void building.fetch('b-hq')
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  await setCurrentBuilding('b-works')
  await vi.waitFor(() => expect(building.data.fullname).toBe('Birch Works'))
  answerLate(hq)
  await new Promise(resolve => setTimeout(resolve))
  expect(building.data).toMatchObject({ fullname: 'Birch Works', portfolio: {}, deskReservationIncrement: 'daily' })
})

test('the own building is told again only for who sits in one of its zones', async () => {
  server.replies['POST /building/b-hq/'] = {}
  await useCurrentBuilding().fetch('b-hq')
  server.asked.length = 0
  await CurrentBuilding.set('b-hq')
  expect(server.asked).toEqual([])
  useCurrentLocation().update({ real: { zone: { zoneID: 'za-1' } as KnownLocation } })
  await CurrentBuilding.set('b-hq')
  expect(server.asked[0]).toBe('POST /building/b-hq/')
})

test('where the user was is not where they are', async () => {
  const whereami = useWhereami()
  const answerLate = server.answerLate('GET /whereami/')
  const late = whereami.fetch()
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  await whereami.fetch()
  answerLate({ lastBuildingId: 'b-hq' })
  await late
  expect(whereami.lastBuildingId).toBe('b-works')
})

test('features that were asked for in the old building do not follow into the new one', async () => {
  const features = useCurrentFeatures()
  const answerLate = server.answerLate('GET /current_features/')
  void features.fetch()
  server.replies['GET /current_features/'] = { desks: { building: true } }
  await setCurrentBuilding('b-works')
  await vi.waitFor(() => expect(features.known).toBe(true))
  answerLate({ rooms: { building: true } })
  await new Promise(resolve => setTimeout(resolve))
  expect(features.features).toEqual({ desks: { building: true } })
})

test('a building that cannot be read leaves the defaults, and is asked for by no empty id', async () => {
  const building = useCurrentBuilding()
  await building.fetch('b-hq')
  await building.fetch('')
  expect(building).toMatchObject({ loaded: false, data: { id: '', roomAdvanceBookingPeriod: 1 } })
  expect(server.asked).toEqual(['GET /building/b-hq/'])
})

test('features that the server does not tell, or tells in another way, are read soundly', async () => {
  const features = useCurrentFeatures()
  server.replies['GET /current_features/'] = {
    desks: { building: 1, location: 'maybe' },
    rooms: 'yes',
    coworkers: { building: true },
  }
  await Promise.all([features.fetch(), features.fetch()])
  expect(server.asked).toHaveLength(1)
  expect(features).toMatchObject({ known: true, features: { desks: { building: true, location: false }, rooms: {} } })
  expect(hasCoworkersAccess(), 'takes the organization too').toBe(false)
  delete server.replies['GET /current_features/']
  await features.fetch()
  expect(features).toMatchObject({ status: 'uninitialized', features: {} })
})

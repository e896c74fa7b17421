/*
 * Pins the exact address that searchLC requests for each filter, down to the order and repetition
 * of parameters. The stores place the user in building b1 on floor f1, and each case registers one
 * reply under its expected address. The hits that come back must have their id fields normalized.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { useCurrentBuilding } from '../place/current-building-store'
import { useCurrentLocation, type Place } from '../location/current-location-store'
import { OnPremSearchApi } from './on-prem-search-api'
import type { SearchRequest } from './search-back-end'

beforeEach(() => {
  setActivePinia(createPinia())
  useCurrentBuilding().replace({ id: 'b1' })
  useCurrentLocation().update({ real: { floor: { id: 'f1' } } as Place })
})

/**
 * There is no campusBuilding here, so the route contributes building_id=b2. The floors filter then
 * appends the user's own building, which is why that address names building_id twice, while
 * amenities leave b1 out.
 */
const route = { directionsView: true, otherEnd: { building: 'b2' } }
test.each<[filter: string, request: Partial<SearchRequest>, address: string]>([
  ['', { query: 'Tom & Ann' }, '?combineResults=true&query=Tom%20%26%20Ann'],
  ['coworkers', { query: 'ann' }, '/users?combineResults=true&query=ann'],
  ['rooms', { subfilters: { capacity: { max: 8 } } }, '/rooms?combineResults=true&floor_id=f1&capacity_max=8'],
  ['desks', { subfilters: { floorSelected: 'All' } }, '/desks?combineResults=true&floor_id=All'],
  [
    'amenities',
    { refinedFilters: { category: 'Food' } },
    '/amenities?combineResults=true&category=Food&building_id=b1',
  ],
  ['amenities', route, '/amenities?combineResults=true&directionsEnabled=1&building_id=b2'],
  ['floors', route, '/floors?combineResults=true&directionsEnabled=1&building_id=b2&building_id=b1'],
  [
    'buildings',
    { directionsView: true, otherEnd: { building: 'b2', campusBuilding: 'c1' } },
    '/buildings?combineResults=true&directionsEnabled=1&campus_building_id=c1',
  ],
])('builds the URL for filter "%s" and request %j: %s', async (filter, request, address) => {
  const hit = { hitType: 'room', obfuscatedId: 'r1', buildingId: 'b1', floorId: 'f1' }
  // The second record has no id under either name, so only the first one may reach the hits.
  const server = fakeServer({ [`GET /v1/search${address}`]: { results: [hit, { hitType: 'room' }] } })
  const { hits } = await OnPremSearchApi.searchLC({ filter, subfilters: {}, ...request })
  expect(server.requests).toHaveLength(1)
  expect(hits).toEqual([{ ...hit, id: 'r1', building: 'b1', floor: 'f1' }])
})

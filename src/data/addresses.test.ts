/*
 * Checks the exact address that each API function requests when names and ids contain characters
 * with a meaning in URLs. Every row pairs the expected method and address with a function that
 * sends the request, and a fake server records what arrives.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { fakeServer } from '../base/fake-server'
import { fetchBuildingLocationData, fetchCampusBuildings, fetchLocationData } from './buildings/location-data-api'
import { useCardPermissions } from './calendar-access/delegation-stores'
import { neighborhoodsApi } from './neighborhoods/neighborhoods-api'
import { buildingApi } from './place/building-api'
import { fetchZoneShape, postZone } from './current/zone-api'
import { useWeather } from './weather/weather-store'

/** Floor names and server ids may contain any character. */
const odd = '3/#4?&'
/**
 * Unencoded, `/` would split the path, `#` would start a fragment, `?` a query and `&` another
 * parameter.
 */
const ODD = '3%2F%234%3F%26'

// The calls are wrapped in functions because the stores among them need the Pinia that the test
// activates first.
test.each<[address: string, send: () => Promise<unknown>]>([
  [`GET /building/${ODD}/`, () => buildingApi.fetch(odd)],
  [`POST /building/${ODD}/`, () => buildingApi.set(odd)],
  [`GET /building/${ODD}/zone/id:${ODD}/?fields=shape`, () => fetchZoneShape(odd, odd)],
  [`POST /building/${ODD}/zone/id:${ODD}/`, () => postZone(odd, odd, { x: 1, y: 2 })],
  [`GET /building/${ODD}/weather/`, () => useWeather().fetch(odd)],
  [`GET /building/${ODD}/floor/${ODD}/neighborhoods/`, () => neighborhoodsApi.getFloor(odd, odd)],
  [`GET /neighborhood/availability/?neighborhood=${ODD}`, () => neighborhoodsApi.getAvailability(odd)],
  [`GET /neighborhood/availability/?neighborhood=${ODD}&time=5`, () => neighborhoodsApi.getAvailability(odd, 5)],
  [`GET /location_data/${ODD}/`, () => fetchBuildingLocationData(odd)],
  [`GET /location_data/?campus=${ODD}`, () => fetchLocationData(odd)],
  [`GET /campus/${ODD}/buildings/`, () => fetchCampusBuildings(odd)],
  [`GET /calendar/mymeetings_delegate_token/${ODD}`, () => useCardPermissions().updateCalendarPermission(odd)],
])('%s encodes special characters in names and ids', async (address, send) => {
  setActivePinia(createPinia())
  const { requests } = fakeServer({})
  // Only the outgoing address matters, so a rejected reply is ignored.
  await send().catch(() => {})
  // Comparing the whole list also proves that exactly one request was sent.
  expect(requests).toEqual([address])
})

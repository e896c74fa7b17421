/*
 * Runs `CurrentLocationService` with the real stores, poller and loading services against a fake
 * server, and checks which building, floor and zone are current and in which order they change. A
 * watcher turns each new `currentLocation` into a string in `published`, so a test can detect
 * intermediate states as well as the final one. Pinia, the services and the server are created
 * once and shared, and `beforeEach` puts the user back on floor 2 of `b-hq` before it clears the
 * records. Tests replace replies, or hold one back with `deferReply`, to make requests overlap.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { watch } from 'vue'
import { emit, on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import type { WhoamiReply } from '../../base/records/session'
import { normalizeLocationData } from '../buildings/location-data'
import { readBuildings } from '../buildings/location-data-api'
import { LocationDataService } from '../buildings/location-data-service'
import { useLocationData } from '../buildings/location-data-store'
import { StatusAPIPoller } from '../status/status-api-poller'
import { useUserInfo } from '../user/user-info-store'
import { useCurrentFloor, useCurrentLocation } from '../location/current-location-store'
import { CurrentLocationService } from './current-location-service'
import { LoadingService } from './loading-service'
import { useCurrentBuilding } from '../place/current-building-store'
import { setCurrentBuilding } from '../place/place'
import { useWhereami } from '../place/whereami-store'

/**
 * A closed ring from 0 to 9 on both axes. Its centre, 4.5, differs from the coordinates 4 in
 * `statusIn`, so a test can tell which of the two a position came from.
 */
const square = { type: 'Polygon', coordinates: [[[0, 0], [9, 0], [9, 9], [0, 9], [0, 0]]] } // prettier-ignore
const building = (short: string, floors = ['3', '10', '2']) => ({
  building: {
    id: `b-${short}`,
    shortname: short,
    fullname: short.toUpperCase(),
    floors: floors.map(name => ({
      id: `f${short}${name}`,
      name,
      locations: { air: [{ zoneID: `za-${short}-${name}`, zoneName: `Middle ${name}`, shape: square }] },
    })),
  },
  visible_modes: ['air'],
})
/**
 * The ids follow the same pattern as those in `building`, for example `fhq2` and `za-hq-2`, so a
 * status refers to a floor and an air zone that the location data contain. The room zone appears
 * only here.
 */
const statusIn = (short: string, floor: string) => ({
  status: ['default'],
  server_time: 1000,
  mode: 'air',
  location: {
    zone_id: `za-${short}-${floor}`,
    visname: `Middle ${floor}`,
    floor,
    floor_id: `f${short}${floor}`,
    other_mode_zones: { room: `zr-${short}-${floor}` },
    coordinates: { x: 4, y: 4 },
  },
  building: { id: `b-${short}`, shortname: short, fullname: short.toUpperCase() },
})

// The watcher below reads a store as soon as it is created, so a pinia must be active before that.
setActivePinia(createPinia())
const server = fakeServer({
  'GET /whereami/': { lastBuildingId: 'b-hq', lastZoneId: 'za-hq-2' },
  'GET /current_features/': {},
  'GET /building/_current/': statusIn('hq', '2'),
  'GET /location_data/b-hq/': building('hq'),
  'GET /location_data/b-works/': building('works', ['1']),
  'POST /building/b-works/': {},
  'POST /building/works/zone/id:za-works-1/': statusIn('works', '1'),
  'GET /building/works/zone/id:za-works-1/?fields=shape': { location: { shape: square } },
})
/**
 * A shallow copy, from which `beforeEach` restores the replies above. Replies that a test adds for
 * other addresses are not removed by that.
 */
const atFirst = { ...server.replies }

let isMapShown = false
const poller = new StatusAPIPoller()
const locationDataService = new LocationDataService()
const loadingService = new LoadingService(poller)
const service = new CurrentLocationService({
  statusAPIPoller: poller,
  locationDataService,
  loadingService,
  // Reads the variable at each call, so a test can show or hide the map without creating a new
  // service.
  isMapShown: () => isMapShown,
})

/** Every value of `currentLocation` so far, as "building floor zone". */
let published: string[] = []
// With `flush: 'sync'` each assignment is recorded at once. The default would merge several
// changes in one tick and hide intermediate states. `join` turns an undefined part into nothing,
// so floor 3 without a zone gives `b-hq 3 ` and a building alone gives `b-works  `, with two
// spaces.
watch(
  () => useCurrentLocation().currentLocation,
  ({ building, floorName, zoneID }) => published.push([building?.id, floorName, zoneID].join(' ')),
  { flush: 'sync' },
)

/**
 * Uses a real timer, so chains of promises and short timers can finish. Under fake timers it would
 * not resolve unless the clock were advanced.
 */
const settled = () => new Promise(resolve => setTimeout(resolve, 5))

/** Before each test the user sits on floor 2. */
beforeEach(async () => {
  isMapShown = false
  Object.assign(server.replies, atFirst)
  useUserInfo().replace({ disable_websockets: false } as WhoamiReply)
  useCurrentLocation().resetPersistedLocation()
  await useWhereami().fetch()
  poller.processStatusResponse(statusIn('hq', '2'))
  await locationDataService.tryRefreshAll()
  await service.awaitSetBuilding()
  // The status gives the air zone `za-hq-2` and the room zone `zr-hq-2`; the room has priority.
  expect(useCurrentLocation().prioritizedZoneId).toBe('zr-hq-2')
  // Cleared last, so that `published` and `server.requests` hold only what the test itself causes.
  published = []
  server.requests.length = 0
})

test('browsing floors does not change the user’s own location', async () => {
  for (const floor of ['3', '10', '2']) {
    await service.setBuilding('b-hq')
    await service.setFloor(floor)
    await locationDataService.tryRefreshAll()
    expect(useCurrentLocation().persistedLocation.zoneID).toBe('za-hq-2')
    expect(useCurrentLocation().isModeEnabled('room')).toBe(true)
  }
  await service.setFloor('no such floor')
  // Three values for three rounds: neither reloading the data nor choosing the building again
  // publishes anything, and an unknown floor is ignored. The zone returns with floor 2, because
  // that is where the user is.
  expect(published).toEqual(['b-hq 3 ', 'b-hq 10 ', 'b-hq 2 za-hq-2'])
})

test('displays a floor of another building in one step, and reloads the user’s own building afterwards', async () => {
  // Floor 2 is not the first floor of this building, so the result shows that the requested id was
  // used rather than a default.
  server.replies['GET /location_data/b-works/'] = building('works', ['1', '2'])
  expect(await service.showFloor('b-works', 'fworks2')).toMatchObject({ name: '2' })
  await service.showOwnLocation()
  // An entry such as `b-works  ` before the first value would mean that the building had changed
  // before its floor was chosen.
  expect(published).toEqual(['b-works 2 ', 'b-hq 2 za-hq-2'])
  expect(useLocationData().building?.id).toBe('b-hq')
})

function loadCampus() {
  const { replaceRelated } = useLocationData()
  replaceRelated(
    readBuildings({ buildings: [building('works', ['1']).building] }).map(each => normalizeLocationData(each, false)),
  )
  // The store outlives the test, so without this reset later tests would find `b-works` in the
  // campus's data.
  onTestFinished(() => replaceRelated([]))
}

test('without a network, displays a floor of another building from the campus’s data', async () => {
  loadCampus()
  // Awaiting this object rejects, like a request that gets no response at all. A number such as
  // 502 instead stands for a response with that status.
  server.replies['GET /location_data/b-works/'] = { then: (_: unknown, reject: () => void) => reject() }
  expect(await service.showFloor('b-works', 'fworks1')).toMatchObject({ name: '1', buildingId: 'b-works' })
})

test('waits 3 seconds for a building that the campus’s data contain, unless the user changes to it', async () => {
  loadCampus()
  vi.useFakeTimers()
  // Later tests wait with `settled`, which needs the real clock, so it is restored even if this
  // test fails.
  onTestFinished(() => void vi.useRealTimers())
  // Both cases get the floor from the campus's data after 3 seconds. They differ in what the late
  // response does: if the user was only looking it is dropped and `b-hq` stays loaded, but after
  // `setBuilding` it is applied.
  for (const [request, loaded] of [
    [() => {}, 'b-hq'],
    [() => void service.setBuilding('b-works'), 'b-works'],
  ] as const) {
    const respondLate = server.deferReply('GET /location_data/b-works/')
    const floor = service.showFloor('b-works', 'fworks1')
    request()
    await vi.advanceTimersByTimeAsync(3000)
    expect(await floor).toMatchObject({ name: '1', buildingId: 'b-works' })
    respondLate(building('works', ['1']))
    await vi.advanceTimersByTimeAsync(0)
    expect(useLocationData().building?.id).toBe(loaded)
  }
})

test('finds a floor with a numeric id by the id from a URL', async () => {
  const annex = building('annex', ['1', '2'])
  // Floor 1 gets the number 71 and floor 2 the number 72. A strict comparison with the text `72`
  // would find neither.
  annex.building.floors.forEach((floor, index) => Object.assign(floor, { id: 71 + index }))
  server.replies['GET /location_data/b-annex/'] = annex
  expect(await service.showFloor('b-annex', '72')).toMatchObject({ name: '2' })
})

test('a change to the spot where the user already is ends browsing', async () => {
  // This status equals the one from `beforeEach`, so browsing must end although the user's own
  // location does not change.
  server.replies['POST /building/hq/zone/id:za-hq-2/'] = statusIn('hq', '2')
  await service.setFloor('3')
  await service.changeLocation('hq', '2', 'za-hq-2', 'Middle 2', { x: 4, y: 4 }, 'search')
  expect(useCurrentFloor().id).toBe('fhq2')
})

test('switching buildings fetches the new one once and ignores a late response for the previous one', async () => {
  const respondLate = server.deferReply('GET /location_data/b-bay/')
  void service.setBuilding('b-bay')
  await settled()
  // Not awaited yet, because the building it belongs to has not loaded. It must still settle after
  // the user has moved on, and must not select a floor in the new building's place.
  const floorOfBay = service.setFloor('1')
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  await setCurrentBuilding('b-works')
  await Promise.all([service.setBuilding('b-works'), service.setBuilding('b-works')])
  // `setCurrentBuilding` and both `setBuilding` calls lead to the same building, and they share
  // one request.
  expect(server.requests.filter(address => address === 'GET /location_data/b-works/')).toHaveLength(1)
  respondLate(building('bay'))
  await floorOfBay
  await settled()
  expect(published.at(-1)).toBe('b-works  ')
  expect(useCurrentFloor().id).toBe('fworks1')
  expect(useLocationData().building?.id).toBe('b-works')
  useCurrentLocation().resetPersistedLocation()
  expect(useCurrentLocation().persistedLocation, 'the zone of the previous building is cleared').toMatchObject({
    zoneIsValid: false,
  })
  // The building's floor stays current although the last published location names neither a floor
  // nor a zone.
  expect(useCurrentFloor().id).toBe('fworks1')
})

test('a change of building fetches it once, displays the floor and forgets the zone', async () => {
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  server.replies['GET /location_data/b-works/'] = building('works', ['1', '2'])
  server.replies['GET /building/b-works/'] = { id: 'b-works', tz: 'Europe/Berlin' }
  expect(await service.changeBuilding('b-works', 'fworks2')).toBe(true)
  expect(useCurrentBuilding().tz).toBe('Europe/Berlin')
  expect(useCurrentFloor().id).toBe('fworks2')
  expect(useCurrentLocation().persistedLocation).toMatchObject({ building: { id: 'b-works' }, zoneIsValid: false })
  // A changed whereami reply alone also makes the service load the building, as a later test
  // shows. The count of 1 means that this does not add a second request to that of
  // `changeBuilding`.
  expect(server.requests.filter(address => address === 'GET /location_data/b-works/')).toHaveLength(1)
})

test('leaving the map while the new building loads does not return to the old one', async () => {
  isMapShown = true
  await service.setFloor('3')
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  const respond = server.deferReply('GET /location_data/b-works/')
  const change = service.changeBuilding('b-works')
  await settled()
  isMapShown = false
  // By now the user's own place is `b-works`, whose data are still pending. Going back to the data
  // already loaded would display `b-hq` again.
  const left = service.showOwnLocation()
  respond(building('works', ['1']))
  await Promise.all([change, left])
  expect(published.at(-1)).toBe('b-works  ')
})

test('of two buildings chosen in quick succession the later one wins, even if the server handles it first', async () => {
  Object.assign(server.replies, { 'POST /building/b-bay/': {}, 'GET /building/b-bay/': { id: 'b-bay' } })
  server.replies['GET /location_data/b-bay/'] = building('bay', ['1'])
  const respondLate = server.deferReply('POST /building/b-works/')
  const first = service.changeBuilding('b-works')
  await settled()
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-bay' }
  expect(await service.changeBuilding('b-bay')).toBe(true)
  // Models a server that handles the first request last and so ends with the wrong building. The
  // service then posts `b-bay` a second time, and the first call resolves to false because its
  // choice was superseded.
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  respondLate({})
  expect(await first).toBe(false)
  expect(server.requests.filter(address => address.startsWith('POST'))).toEqual([
    'POST /building/b-works/',
    'POST /building/b-bay/',
    'POST /building/b-bay/',
  ])
})

test('of three buildings chosen in quick succession the last one wins, even if the server handles it first', async () => {
  Object.assign(server.replies, { 'POST /building/b-bay/': {}, 'POST /building/b-pav/': {} })
  for (const short of ['bay', 'pav']) server.replies[`GET /location_data/b-${short}/`] = building(short, ['1'])
  const respondToFirst = server.deferReply('POST /building/b-works/')
  void service.changeBuilding('b-works')
  await settled()
  void service.changeBuilding('b-bay')
  await settled()
  // The first request has ended last, so the one for the second building is repeated.
  const respondToRepeated = server.deferReply('POST /building/b-bay/')
  respondToFirst({})
  await settled()
  void service.changeBuilding('b-pav')
  await settled()
  // The repeated request for `b-bay` now ends after the one for `b-pav`, so the last choice has to
  // be repeated in turn. `slice(2)` skips the first requests for `b-works` and `b-bay`, which
  // leaves `b-bay`, `b-pav`, `b-pav`.
  respondToRepeated({})
  await settled()
  expect(server.requests.filter(address => address.startsWith('POST')).slice(2)).toEqual([
    'POST /building/b-bay/',
    'POST /building/b-pav/',
    'POST /building/b-pav/',
  ])
})

test('a change of building that fails keeps the user’s place', async () => {
  server.replies['POST /building/b-works/'] = 502
  await expect(service.changeBuilding('b-works')).rejects.toThrow()
  expect(published).toEqual([])
})

test('loads the building when the user moves to another one without a zone', async () => {
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works' }
  await setCurrentBuilding('b-works')
  await settled()
  expect(published).toEqual(['b-works  '])
  expect(useLocationData().building?.id).toBe('b-works')

  // On another device.
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works', lastZoneId: 'za-works-1' }
  server.replies['GET /building/_current/'] = statusIn('works', '1')
  // Fetching whereami is the only step here: the new zone is picked up without a call to the
  // service or the poller.
  await useWhereami().fetch()
  await settled()
  expect(published.at(-1)).toBe('b-works 1 za-works-1')
})

test('follows a user without a zone who moves on another device', async () => {
  // The 404 leaves the user without a zone, so from here on the building can be learned only from
  // whereami.
  server.replies['GET /building/_current/'] = 404
  await poller.checkStatus()
  await settled()
  const moveTo = async (id: string) => {
    server.replies['GET /whereami/'] = { lastBuildingId: id }
    await useWhereami().fetch()
    await settled()
  }
  // Slower than the timeout of a refresh.
  useUserInfo().replace({ location_data_timeout: 1 } as WhoamiReply)
  const respondLate = server.deferReply('GET /location_data/b-bay/')
  await moveTo('b-bay')
  await moveTo('b-hq')
  // The user is back in `b-hq`, so this response must not replace the loaded building.
  respondLate(building('bay'))
  await settled()
  expect(useLocationData().building?.id).toBe('b-hq')

  const respond = server.deferReply('GET /location_data/b-works/')
  await moveTo('b-works')
  // The response still counts although it exceeds the refresh timeout, because the user has
  // remained in this building.
  respond(building('works', ['1']))
  await settled()
  expect(published.at(-1)).toBe('b-works  ')
  await moveTo('b-works')
  expect(server.requests.filter(address => address === 'GET /location_data/b-works/')).toHaveLength(1)

  await moveTo('b-bay')
  expect(published.at(-1)).toBe('b-bay  ')
  // Building and zone change in a single reply here, whereas in the previous test the building was
  // already loaded when the zone arrived.
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-works', lastZoneId: 'za-works-1' }
  server.replies['GET /building/_current/'] = statusIn('works', '1')
  await useWhereami().fetch()
  await settled()
  expect(published.at(-1)).toBe('b-works 1 za-works-1')
})

test('ignores a pending building when the user switches back before it has loaded', async () => {
  const respondLate = server.deferReply('GET /location_data/b-bay/')
  void service.setBuilding('b-bay')
  await settled()
  // `b-hq` is still the loaded building, so switching back needs no new data and publishes
  // nothing, but it must cancel the pending switch.
  await service.setBuilding('b-hq')
  respondLate(building('bay'))
  await settled()
  expect(useLocationData().building?.id).toBe('b-hq')
  expect(published).toEqual([])
})

test('a move to a zone in another building ends browsing, updates the location once and notifies the map once', async () => {
  await service.setFloor('10')
  const shown = vi.fn()
  on('Location.changeLocationSuccess', shown)
  await service.changeLocation('works', '1', 'za-works-1', undefined, undefined, 'search')
  await service.awaitSetBuilding()
  // `slice(1)` drops the entry from browsing floor 10. The single entry left shows that building,
  // floor and zone changed together.
  expect(published.slice(1)).toEqual(['b-works 1 za-works-1'])
  expect(shown).not.toHaveBeenCalled()
  // The map can show the new spot only once it is ready, so the notification waits for this event.
  // The second event must not repeat it. The call gave no coordinates, so the centre of the zone's
  // shape is used: (0 + 9) / 2 = 4.5.
  emit('auraloMapCanvas.mapReady')
  await settled()
  emit('auraloMapCanvas.mapReady')
  expect(shown).toHaveBeenCalledExactlyOnceWith({ method: 'search', coords: { x: 4.5, y: 4.5 }, floorId: 'fworks1' })
})

test('of two concurrent location changes only the later one is applied', async () => {
  server.replies['POST /building/hq/zone/id:za-hq-3/'] = statusIn('hq', '3')
  const respondLate = server.deferReply('POST /building/hq/zone/id:za-hq-10/')
  const moveTo = (floor: string) =>
    service.changeLocation('hq', floor, `za-hq-${floor}`, `Middle ${floor}`, { x: 4, y: 4 }, 'map')
  const first = moveTo('3')
  const second = moveTo('10')
  await first
  // The first change has ended, but the loading state belongs to the later one and must last until
  // that one ends too.
  expect(loadingService.isLocationLoading()).toBe(true)
  respondLate(statusIn('hq', '10'))
  await second
  expect(loadingService.isLocationLoading()).toBe(false)
  expect(published).toEqual(['b-hq 10 za-hq-10'])
})

test('hides rooms in other buildings too when websockets are disabled', async () => {
  useUserInfo().replace({ disable_websockets: true } as WhoamiReply)
  const rooms = { room: [{ zoneID: 'zr-1', shape: square }] }
  // The air zone is taken from the first floor in the default list, which is 3. That is why
  // `za-works-3` is expected below although this floor is named 1.
  const floors = [{ id: 'f1', name: '1', locations: { ...building('works').building.floors[0]!.locations, ...rooms } }]
  const works = { ...building('works').building, floors }
  server.replies['GET /location_data/b-works/'] = { building: works, visible_modes: ['air', 'room'] }
  await service.setBuilding('b-works')
  expect(Object.keys(useLocationData().locations)).toEqual(['za-works-3'])
  expect(['air', 'room'].map(useLocationData().isModeAvailable)).toEqual([true, false])
})

test('a failed location change rejects with a message and clears the loading state', async () => {
  server.replies['POST /building/hq/zone/id:za-hq-3/'] = 500
  const change = service.changeLocation('hq', '3', 'za-hq-3', 'Middle 3', { x: 1, y: 1 }, 'map')
  await expect(change).rejects.toMatchObject({
    status: 500,
    message: 'The server encountered an error. Please try again.',
  })
  expect(published).toEqual([])
  expect(loadingService.isLocationLoading()).toBe(false)
})

test('a failed location change that an event requested shows a toast', async () => {
  server.replies['POST /building/hq/zone/id:za-hq-3/'] = 500
  // The listener must exist before the event is emitted. An event has no caller that could receive
  // a rejection, so the failure is reported as a toast.
  const toast = new Promise(resolve => on('toast.showToast', resolve))
  emit('Location.changeLocation', ['hq', '3', 'za-hq-3', 'Middle 3', { x: 1, y: 1 }, 'campusToggle'])
  expect(await toast).toMatchObject({ description: 'The server encountered an error. Please try again.' })
})

test('a gateway’s page in response to a location change is a failure', async () => {
  // The body is text with no error status, so the failure has to be recognised from the content.
  server.replies['POST /building/hq/zone/id:za-hq-3/'] = '<html><body>Sign in</body></html>'
  await expect(service.changeLocation('hq', '3', 'za-hq-3', 'Middle 3', { x: 1, y: 1 }, 'map')).rejects.toThrow()
  expect(published).toEqual([])
})

test('a displayed map stays on its floor when the user’s zone is deleted', async () => {
  poller.processStatusResponse(statusIn('hq', '10'))
  isMapShown = true
  server.replies['GET /building/_current/'] = 404
  await poller.checkStatus()
  expect(useCurrentFloor().data?.name).toBe('10')
  await settled()
  expect(server.requests).toContain('GET /location_data/b-hq/')
  useCurrentLocation().resetPersistedLocation()
  // The floors are listed as 3, 10, 2. Taking the first in the list would give 3 and sorting them
  // as text would give 10.
  expect(useCurrentFloor().data?.name, 'the first by number').toBe('2')
  expect(useCurrentLocation().currentLocation).toMatchObject({ zoneIsValid: false, zoneID: undefined })
})

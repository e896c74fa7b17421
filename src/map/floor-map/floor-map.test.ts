/*
 * Mounts the real floor map over a fake server and a fake desk stream, then checks what it draws
 * and how it reacts to taps, bookings and floor changes. A test mounts the map first and then
 * answers its newest stream message through `sendDesks`. Taps skip the DOM: the tests spy on
 * `FloorView.prototype.onTap` before mounting, take the handler that the map registered, and call
 * it with a floor point and a touch flag.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { emit, on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { servicesKey } from '../../base/services'
import { useMapEntities } from '../../data/app/map-entities-store'
import type { Floor } from '../../data/buildings/location-data'
import { acquireFloorDesks } from '../../data/desks-and-rooms/floor-subscriptions'
import { followMapRequests } from '../../data/map-requests/follow-map-requests'
import { UserInfo } from '../../data/people/person'
import { fakeStream } from '../../data/stream/fake-stream'
import { websocketService } from '../../data/stream/websocket-service'
import { FloorView } from '../engine/floor-view'
import { getDeskLook } from '../layers/looks'
import MapPopup from '../popup/map-popup.vue'
import FloorMap from './floor-map.vue'

// Spying keeps the real looks, so desks are still drawn as usual while calls to `getDeskLook` can
// be counted.
vi.mock('../layers/looks', { spy: true })
enableAutoUnmount(afterEach)

const NOW = Date.parse('2026-12-21T09:00:00Z')
const toFloor = (id: string) =>
  ({
    id,
    name: id,
    buildingShortname: 'hq',
    mapDimensions: { x: 4000, y: 2000 },
    marker_scaling_factor: 0.1,
    locations: {},
    locationHash: {},
    amenities: [],
  }) as unknown as Floor
/**
 * The desks stand in a row, 40 floor pixels apart: `d1` is at (40, 100), which is where the tap
 * tests aim.
 */
const toDesk = (id: number) => ({
  id: `d${id}`,
  x: id * 40,
  y: 100,
  isBookable: true,
  occupancy: 'disabled',
  events: [],
})
const desks = Array.from({ length: 50 }, (_, id) => toDesk(id))

let stream: ReturnType<typeof fakeStream>
const changeBuilding = vi.fn()
/**
 * Advancing by 0 ms runs due timers and pending promises but leaves the clock at `NOW`.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

beforeEach(async () => {
  vi.useFakeTimers({ now: NOW })
  vi.stubGlobal('ResizeObserver', class { observe() {} disconnect() {} }) // prettier-ignore
  vi.stubGlobal('matchMedia', () => new EventTarget())
  // Must come before `useMapEntities()`, which needs an active Pinia. A new one for each test also
  // drops the layers hidden and the requests stored by the previous test.
  setActivePinia(createPinia())
  fakeServer({})
  stream = fakeStream()
  await stream.connect()
  useMapEntities().initialize({ desks: { available: true, enabled: true } })
})
afterEach(() => {
  // This service is a module-level object, so the new Pinia does not replace it and it has to be
  // reset by hand.
  websocketService.reset()
  vi.useRealTimers()
})

/**
 * `MapPopup` is stubbed, so tests can check whether it is present without rendering its content.
 * Props passed in override the default floor `f1`.
 */
function mountMap(props: Partial<InstanceType<typeof FloorMap>['$props']> = {}) {
  const services = {
    CurrentLocationService: { getTemperatures: () => ({}), changeBuilding },
    FavoritesStore: { entries: [] },
  }
  return mount(FloorMap, {
    props: { floor: toFloor('f1'), ...props },
    global: { provide: { [servicesKey]: services }, stubs: { MapPopup: true } },
  })
}

/**
 * Answers the newest message that was sent on the stream, so the map must have subscribed by then.
 * A second call without a new message in between answers the same subscription again.
 */
async function sendDesks(entries: object[]) {
  stream.respond(stream.messages().at(-1)!, { entries })
  await settle()
}

test('a booking re-evaluates only the booked desk, and "Floor Map Updated" is tracked once', async () => {
  const tracked: string[] = []
  onTestFinished(on('tracker.trackEvent', ({ eventName }) => tracked.push(eventName)))
  const map = mountMap()
  await sendDesks(desks)
  // Forgets the calls from the first drawing of all 50 desks, so that the count below covers the
  // second answer alone.
  vi.mocked(getDeskLook).mockClear()
  // The second answer repeats the whole list, but only `d0` differs: its booking starts at `NOW`,
  // so it is already busy.
  await sendDesks([{ ...toDesk(0), events: [{ start: NOW, end: NOW + 24 * 3600_000 }] }, ...desks.slice(1)])
  expect(map.findAll('.place--busy')).toHaveLength(1)
  expect(getDeskLook).toHaveBeenCalledTimes(1)
  expect(tracked).toEqual(['Floor Map Updated'])
})

test('draws desks as unknown while the bookings of another day load', async () => {
  const map = mountMap()
  await sendDesks(desks)
  // Nothing answers this request for other hours, so all 50 desks stay in the loading state.
  acquireFloorDesks('f1', { start: 1000, end: 2000 })
  await settle()
  expect(map.findAll('.place--unknown')).toHaveLength(desks.length)
})

test('closes the popup when the floor changes', async () => {
  const onTap = vi.spyOn(FloorView.prototype, 'onTap')
  const map = mountMap()
  await sendDesks(desks)
  // A desk record serves as the tapped point because it has `x` and `y`.
  onTap.mock.lastCall![0](desks[1]!, false)
  await settle()
  expect(map.findComponent(MapPopup).exists()).toBe(true)
  await map.setProps({ floor: toFloor('f2') })
  expect(map.findComponent(MapPopup).exists()).toBe(false)
})

test('shows the last pin requested before mounting on its floor, and drops it on a floor change', async () => {
  // Must run before the events are emitted, as no map is mounted yet to receive them.
  followMapRequests()
  const sittingOn = (floorId: string, firstName: string) =>
    new UserInfo({ firstName, lastName: 'Reed', myDesk: { floorId, x: 9, y: 9 } as never })
  emit('auraloMap.addCoworkerPin', sittingOn('f1', 'Al'))
  emit('auraloMap.addCoworkerPin', sittingOn('f2', 'Bo'))
  const map = mountMap()
  const pins = []
  // Bo's request replaces Al's, so the first visit to `f1` shows nothing. `f2` then takes the
  // request and shows "BR"; leaving drops the pin, and the second visit to `f2` finds no request
  // left.
  for (const id of ['f1', 'f2', 'f1', 'f2']) {
    await map.setProps({ floor: toFloor(id) })
    await settle()
    pins.push(map.findAll('.user-pin')[0]?.text())
  }
  expect(pins).toEqual([undefined, 'BR', undefined, undefined])
})

test.each([
  ['the map page', {}, [['b-works']]],
  ['the kiosk', { kiosk: { zoom: undefined } }, []],
])('a tap on a building link changes the building except on the kiosk: %s', async (_screen, props, expected) => {
  // The mock is shared by all tests in the file, so calls from the previous case would be counted
  // too.
  changeBuilding.mockClear()
  const onTap = vi.spyOn(FloorView.prototype, 'onTap')
  const shape = { type: 'Polygon' as const, coordinates: [[[0, 0], [90, 0], [0, 90], [0, 0]]] } // prettier-ignore
  // Its icon overlaps the link, but its centre lies outside.
  const amenities = [{ id: 'gate', x: -5, y: 10, radius: 20 }] as unknown as Floor['amenities']
  mountMap({
    floor: { ...toFloor('site'), amenities, buildingLinks: [{ id: 'l1', to: { buildingId: 'b-works' }, shape }] },
    ...props,
  })
  // The point is 15 from the centre of `gate`, within its radius of 20, and also inside the
  // triangle. Moving the tap to the icon's centre at x = -5 would miss the link.
  onTap.mock.lastCall![0]({ x: 10, y: 10 }, false)
  await settle()
  expect(changeBuilding.mock.calls).toEqual(expected)
})

test.each([
  ['a finger beside it', 160, true, true, true],
  ['a finger out of its reach', 190, true, true, false],
  ['a mouse beside it', 160, true, false, false],
  ['a finger beside it while desks are hidden', 160, false, true, false],
  ['a finger on an amenity that is closer', 178, true, true, false],
])('selects a desk only if it was meant: %s', async (_, y, areDesksVisible, isTouch, isSelected) => {
  const onTap = vi.spyOn(FloorView.prototype, 'onTap')
  if (!areDesksVisible) useMapEntities().hide('desks')
  const amenities = [{ id: 'printer', x: 40, y: 185, radius: 10 }] as unknown as Floor['amenities']
  const map = mountMap({ floor: { ...toFloor('f1'), amenities } })
  await sendDesks(desks)
  // With y = 160 the tap is 60 from `d1` and 25 from the printer, whose radius is 10, so only a
  // finger's wider reach selects the desk. With y = 178 the printer is 7 away and the desk 78, so
  // the printer keeps the touch.
  onTap.mock.lastCall![0]({ x: 40, y }, isTouch)
  await settle()
  expect(map.find('.selection-ring').exists()).toBe(isSelected)
})

/*
 * Checks where the workspace link leads and how long it stays pending. Each test starts with a
 * fresh Pinia, replaces parts of the data stores with fixed answers and opens the link through
 * `openWorkspaceLink`. What a click does is judged by the events collected in `emitted`, and
 * everything that must be undone is queued in `unsubscribers`.
 */
import { createPinia, setActivePinia } from 'pinia'
import { createApp, effectScope, nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { RequestStatus } from '../../base/request-status'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import { useLocationData } from '../../data/buildings/location-data-store'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { useMyWorkspace } from './my-workspace'

/**
 * Spread over `own` to complete it. `own` alone stands for a desk entry whose building and floor
 * are unknown.
 */
const here = { building: { shortname: 'hq' }, floor: { name: '3' } }
const own = { locationId: 'za1', name: 'Quiet corner', x: 1, y: 2 }
/**
 * Differs from `own` in floor and coordinates, so the emitted event shows which of the two desks
 * was chosen.
 */
const desk = { id: 'd1', floorId: 'f5', x: 30, y: 40 }
let emitted: unknown[]
const unsubscribers: (() => void)[] = []

beforeEach(() => {
  setActivePinia(createPinia())
  emitted = []
  unsubscribers.push(
    on('Location.changeLocation', change => emitted.push(change)),
    on('set-desk-intro-modal.open', () => emitted.push('intro')),
  )
})
// `splice(0)` empties the list while returning its entries, so no cleanup runs again after the
// next test.
afterEach(() => unsubscribers.splice(0).forEach(unsubscribe => unsubscribe()))

/**
 * Runs `useMyWorkspace` outside a component: the app context makes the provided services
 * injectable, and the effect scope collects its computeds and watchers so that they can be
 * stopped.
 */
function openWorkspaceLink(favorites: object) {
  const services = { router: { isOpen: () => true }, FavoritesStore: favorites }
  const app = createApp({}).provide(servicesKey, services as unknown as ServiceRegistry)
  const scope = effectScope()
  unsubscribers.push(() => scope.stop())
  return app.runWithContext(() => scope.run(useMyWorkspace)!)
}

/**
 * The arguments of the location event for the own desk.
 */
const toOwn = ['hq', '3', 'za1', 'Quiet corner', { x: 1, y: 2 }, 'greeting']
test.each<[string, { booked: boolean; loaded: boolean; myDeskEntry?: object }, string, unknown[]]>([
  [
    'the booked desk',
    { booked: true, loaded: true, myDeskEntry: { ...own, ...here } },
    'My Workspace',
    [['hq', '5', 'za5', '5 A', { x: 30, y: 40 }, 'greeting']],
  ],
  ['the own desk', { booked: false, loaded: true, myDeskEntry: { ...own, ...here } }, 'My Workspace', [toOwn]],
  [
    'the own desk while location data is loading',
    { booked: true, loaded: false, myDeskEntry: { ...own, ...here } },
    'My Workspace',
    [toOwn],
  ],
  [
    'only the map if the floor of the desk is unknown',
    { booked: false, loaded: true, myDeskEntry: own },
    'My Workspace',
    [],
  ],
  ['the introduction if the user has no desk', { booked: false, loaded: true }, 'Set My Workspace', ['intro']],
])('the workspace link opens %s', (_what, { booked, loaded, myDeskEntry }, text, expected) => {
  const now = Date.now()
  // The reservation began 1 ms ago and ends in 1,000,000 ms, so it is current throughout the test.
  // Its organizer is the user's own email.
  const desks = booked ? [{ id: 'r1', organizer: useUserInfo().email, start: now - 1, end: now + 1e6, desk }] : []
  vi.spyOn(useUserReservationsSubscription(), 'response', 'get').mockReturnValue({ room: [], desk: desks as never })
  const location = useLocationData()
  vi.spyOn(location, 'locationDataLoaded', 'get').mockReturnValue(loaded)
  vi.spyOn(location, 'findFloor').mockReturnValue({ name: '5', buildingShortname: 'hq' } as never)
  vi.spyOn(location, 'findZoneForDesk').mockReturnValue({ zoneID: 'za5', zoneName: '5 A' } as never)

  const { linkText, clickMyDesk } = openWorkspaceLink({ myDeskEntry })
  expect(linkText.value).toBe(text)
  clickMyDesk()
  // Compares the whole list, so an additional event fails the test as well.
  expect(emitted).toEqual(expected)
})

test('the workspace link waits for the user’s desks, but only once while the connection is down', async () => {
  // Must precede the opening of the link, so that any timer started there is a fake one that the
  // test can advance.
  vi.useFakeTimers()
  unsubscribers.push(() => vi.useRealTimers())
  const { isPending } = openWorkspaceLink({ fetched: true })
  expect(isPending.value).toBe(true)
  await vi.advanceTimersByTimeAsync(5000)
  expect(isPending.value).toBe(false)
  expect(openWorkspaceLink({ fetched: true }).isPending.value, 'on the next visit').toBe(false)

  // The connection works again, so the next visit waits until the data of another building have loaded.
  const isLoaded = vi.spyOn(useLocationData(), 'locationDataLoaded', 'get').mockReturnValue(true)
  // Set after `locationDataLoaded` is mocked as true, so that whatever reacts to the new status
  // already finds the data loaded.
  useUserReservationsSubscription().status = RequestStatus.RESPONDED
  // Lets the watchers run before the mock turns false again; otherwise they would not see the
  // loaded state.
  await nextTick()
  isLoaded.mockReturnValue(false)
  expect(openWorkspaceLink({ fetched: true }).isPending.value).toBe(true)
  // A known own desk is enough to end the wait, even though the location data are still not
  // loaded.
  expect(openWorkspaceLink({ myDeskEntry: own }).isPending.value).toBe(false)
})

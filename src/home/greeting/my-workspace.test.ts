import { createPinia, setActivePinia } from 'pinia'
import { createApp, effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import { useLocationData } from '../../data/buildings/location-data-store'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { useMyWorkspace } from './my-workspace'

const here = { building: { shortname: 'hq' }, floor: { name: '3' } }
const own = { locationId: 'za1', name: 'Quiet corner', x: 1, y: 2 }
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
afterEach(() => unsubscribers.splice(0).forEach(unsubscribe => unsubscribe()))

function openWorkspaceLink(favorites: object) {
  const services = { router: { isOpen: () => true }, FavoritesStore: favorites }
  const app = createApp({}).provide(servicesKey, services as unknown as ServiceRegistry)
  const scope = effectScope()
  unsubscribers.push(() => scope.stop())
  return app.runWithContext(() => scope.run(useMyWorkspace)!)
}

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
  const desks = booked ? [{ id: 'r1', organizer: useUserInfo().email, start: now - 1, end: now + 1e6, desk }] : []
  vi.spyOn(useUserReservationsSubscription(), 'response', 'get').mockReturnValue({ room: [], desk: desks as never })
  const location = useLocationData()
  vi.spyOn(location, 'locationDataLoaded', 'get').mockReturnValue(loaded)
  vi.spyOn(location, 'findFloor').mockReturnValue({ name: '5', buildingShortname: 'hq' } as never)
  vi.spyOn(location, 'findZoneForDesk').mockReturnValue({ zoneID: 'za5', zoneName: '5 A' } as never)

  const { linkText, clickMyDesk } = openWorkspaceLink({ myDeskEntry })
  expect(linkText.value).toBe(text)
  clickMyDesk()
  expect(emitted).toEqual(expected)
})

test('the workspace link waits until the user’s desks are known, but not for a connection that is down', () => {
  vi.useFakeTimers()
  unsubscribers.push(() => vi.useRealTimers())
  const { isPending } = openWorkspaceLink({ fetched: true })
  expect(isPending.value).toBe(true)
  vi.advanceTimersByTime(5000)
  expect(isPending.value).toBe(false)
  expect(openWorkspaceLink({ myDeskEntry: own }).isPending.value).toBe(false)
})

import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import { useLocationData } from '../../data/buildings/location-data-store'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { useMyWorkspace } from './my-workspace'

const here = { building: { shortname: 'hq' }, floor: { name: '3' } }
const own = { locationId: 'za1', name: 'Quiet corner', x: 1, y: 2 }
const desk = { id: 'd1', floorId: 'f5', x: 30, y: 40 }
let asked: unknown[]
const endings: (() => void)[] = []

beforeEach(() => {
  setActivePinia(createPinia())
  asked = []
  endings.push(
    on('Location.changeLocation', change => asked.push(change)),
    on('set-desk-intro-modal.open', () => asked.push('intro')),
  )
})
afterEach(() => endings.splice(0).forEach(end => end()))

const toOwn = ['hq', '3', 'za1', 'Quiet corner', { x: 1, y: 2 }, 'greeting']
test.each<[string, { booked: boolean; loaded: boolean; myDeskEntry?: object }, string, unknown[]]>([
  [
    'the booked desk',
    { booked: true, loaded: true, myDeskEntry: { ...own, ...here } },
    'My Workspace',
    [['hq', '5', 'za5', '5 A', { x: 30, y: 40 }, 'greeting']],
  ],
  ['the own desk', { booked: false, loaded: true, myDeskEntry: { ...own, ...here } }, 'My Workspace', [toOwn]],
  ['the own desk at first', { booked: true, loaded: false, myDeskEntry: { ...own, ...here } }, 'My Workspace', [toOwn]],
  ['the map alone, from another place', { booked: false, loaded: true, myDeskEntry: own }, 'My Workspace', []],
  ['an introduction, without a desk', { booked: false, loaded: true }, 'Set My Workspace', ['intro']],
])('the greeting leads to %s', (_what, { booked, loaded, myDeskEntry }, text, expected) => {
  const now = Date.now()
  const desks = booked ? [{ id: 'r1', start: now - 1, end: now + 1e6, desk }] : []
  vi.spyOn(useUserReservationsSubscription(), 'response', 'get').mockReturnValue({ room: [], desk: desks as never })
  const location = useLocationData()
  vi.spyOn(location, 'locationDataLoaded', 'get').mockReturnValue(loaded)
  vi.spyOn(location, 'findFloor').mockReturnValue({ name: '5', buildingShortname: 'hq' } as never)
  vi.spyOn(location, 'findZoneForDesk').mockReturnValue({ zoneID: 'za5', zoneName: '5 A' } as never)

  const services = { router: { isOpen: () => true }, FavoritesStore: { myDeskEntry } }
  const app = createApp({}).provide(servicesKey, services as unknown as ServiceRegistry)
  const { linkText, clickMyDesk } = app.runWithContext(() => useMyWorkspace())
  expect(linkText.value).toBe(text)
  clickMyDesk()
  expect(asked).toEqual(expected)
})

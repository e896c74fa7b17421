import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { emit } from '../../base/events'
import type { ZoneMode } from '../../base/records/places'
import type { ScreenName } from '../../base/screens'
import type { LocationDataBuilding } from '../../data/buildings/location-data'
import { useCurrentLocation } from '../../data/location/current-location-store'
import type { KnownLocation, LocationInfo } from '../../data/status/location-info'
import type { Router } from './router'
import { followZoneMode } from './zone-mode'

const zoneIds = { air: 'za', light: 'zl' }
const zone = (mode: ZoneMode, workRequestsEnabled = false) =>
  ({
    zoneIsValid: true,
    mode,
    zoneID: mode === 'room' ? 'zr' : zoneIds[mode],
    otherModeZones: zoneIds,
    workRequestsEnabled,
    floorName: '3',
    coordinates: { x: 1, y: 2 },
  }) as unknown as KnownLocation
const building = {
  shortname: 'hq',
  floorHash: { '3': { locationHash: { za: { zoneName: 'Bay' }, zl: { zoneName: 'Lamps' } } } },
} as unknown as LocationDataBuilding

setActivePinia(createPinia())
const current = reactive({ name: '' as ScreenName | '' })
const go = vi.fn((name: ScreenName) => (current.name = name))
/** Ends the oldest change that is under way. */
let answers: ((error?: Error) => void)[] = []
const changeLocation = vi.fn(
  (...[, , zoneId]: unknown[]) =>
    new Promise((resolve, reject) =>
      answers.push(error => {
        if (error) return reject(error)
        sit(zoneId === 'za' ? 'air' : 'light')
        resolve({})
      }),
    ),
)
followZoneMode({ current, go } as unknown as Router, { changeLocation } as never)

/** The server seats the user, who looks at another place. */
function sit(mode: ZoneMode | undefined) {
  const { zone: from } = useCurrentLocation().places.real ?? {}
  const to = mode && zone(mode)
  useCurrentLocation().update({ real: { building, zone: to }, browsed: {} })
  emit('LocationInfo.userMoved', { from: from ?? {}, to: to ?? { zoneIsValid: false } })
}
const settled = async () => {
  for (let turn = 0; turn < 5; turn++) await nextTick()
}
async function begin(page: ScreenName, mode?: ZoneMode) {
  current.name = 'app.home'
  sit(mode)
  await settled()
  vi.clearAllMocks()
  answers = []
  current.name = page
  await settled()
}
const asked = () => changeLocation.mock.calls.map(([, , zoneId]) => zoneId)

test.each<[ScreenName, LocationInfo, LocationInfo, ScreenName | undefined]>([
  ['app.temperature', zone('air'), zone('light'), 'app.lighting'],
  ['app.temperature', zone('air'), zone('air'), undefined],
  ['app.lighting', zone('light'), zone('room', true), 'app.workRequest'],
  ['app.lighting', zone('light'), zone('room'), 'app.home'],
  ['app.location', zone('air'), zone('light'), undefined],
  ['app.temperature', {}, zone('light'), undefined],
])('on %s a move leads to the page of the new zone', async (page, from, to, expected) => {
  await begin(page)
  emit('LocationInfo.userMoved', { from, to })
  expect(go.mock.calls[0]?.[0]).toBe(expected)
})

test('a page seats its user in its own kind of zone, at the same spot', async () => {
  await begin('app.lighting', 'air')
  expect(changeLocation.mock.calls).toEqual([['hq', '3', 'zl', 'Lamps', { x: 1, y: 2 }, 'page']])
  answers[0]!()
  await settled()
  expect([asked(), current.name]).toEqual([['zl'], 'app.lighting'])
})

test('of several pages the newest decides, whichever answer comes when', async () => {
  await begin('app.temperature')
  current.name = 'app.lighting'
  await settled()
  sit('air')
  await settled()
  expect(asked(), 'only once it is known where the user is').toEqual(['zl'])
  current.name = 'app.temperature'
  await settled()
  answers[0]!()
  await settled()
  answers[1]!()
  await settled()
  expect([asked(), current.name]).toEqual([['zl', 'za'], 'app.temperature'])
})

test('nobody waits for the zone of a page that was left', async () => {
  await begin('app.temperature')
  current.name = 'app.home'
  await settled()
  sit('light')
  await settled()
  expect(asked()).toEqual([])
})

test('who cannot be seated goes home, unless they went on by themselves', async () => {
  await begin('app.temperature', 'light')
  answers[0]!(new Error('refused'))
  await settled()
  expect(current.name).toBe('app.home')

  await begin('app.temperature', 'light')
  current.name = 'app.location'
  answers[0]!(new Error('refused'))
  await settled()
  expect(current.name).toBe('app.location')

  await begin('app.rooms.book', 'air')
  expect(current.name, 'no room here').toBe('app.home')
})

/*
 * Drives `followZoneMode` with a fake router and a fake location service, while the location store
 * and the event bus are real. A test opens a page, which may queue a move in `pendingMoves`, then
 * settles that move by hand and checks the requested zones and the final page. The module installs
 * the watchers and the event listener once, so the tests share the route, the store and the
 * internal `moving` flag. A move left unsettled would therefore block the moves of later tests.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { emit, on } from '../../base/events'
import type { ZoneMode } from '../../base/records/places'
import type { ScreenName } from '../../base/screens'
import type { LocationDataBuilding } from '../../data/buildings/location-data'
import { useCurrentLocation } from '../../data/location/current-location-store'
import type { KnownLocation, LocationInfo } from '../../data/status/location-info'
import type { Router } from './router'
import { followZoneMode } from './zone-mode'

/**
 * There is no room entry, so a page that needs a room finds no zone to move to.
 */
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
/**
 * The ring repeats its first corner to close. With size 1 the point (1, 2) is outside because y
 * exceeds 1; with size 9 it is inside.
 */
const square = (size: number) => ({ type: 'Polygon', coordinates: [[[0, 0], [size, 0], [size, size], [0, size], [0, 0]]] }) // prettier-ignore
/** The user's position lies inside the light zone, but outside the air zone. */
const building = {
  shortname: 'hq',
  floorHash: {
    '3': { locationHash: { za: { zoneName: 'Bay', shape: square(1) }, zl: { zoneName: 'Lamps', shape: square(9) } } },
  },
} as unknown as LocationDataBuilding

// Must precede `followZoneMode`, whose watcher reads the location store as soon as it is created.
setActivePinia(createPinia())
const current = reactive({ name: '' as ScreenName | '', params: {} })
/**
 * Writes the name back to the reactive route, so automatic navigation triggers the page watcher
 * too.
 */
const go = vi.fn((name: ScreenName) => (current.name = name))
/** One function per `changeLocation` call, in order. Each resolves its call, or rejects it if given an error. */
let pendingMoves: ((error?: Error) => void)[] = []
const changeLocation = vi.fn(
  (...[, , zoneId]: unknown[]) =>
    new Promise((resolve, reject) =>
      pendingMoves.push(error => {
        if (error) return reject(error)
        // Places the user before resolving, so `userMoved` arrives while the move is still running
        // and has to be ignored.
        placeUser(zoneId === 'za' ? 'air' : 'light')
        resolve({})
      }),
    ),
)
followZoneMode({ current, go } as unknown as Router, { changeLocation } as never)

/** Simulates the server moving the user to a zone while they are browsing another location. */
function placeUser(mode: ZoneMode | undefined) {
  // Read before the update below overwrites it, because the event reports both the old and the new
  // zone.
  const { zone: from } = useCurrentLocation().places.real ?? {}
  const to = mode && zone(mode)
  useCurrentLocation().update({ real: { building, zone: to }, browsed: {} })
  emit('LocationInfo.userMoved', { from: from ?? {}, to: to ?? { zoneIsValid: false } })
}
/**
 * One turn is not enough: a finished move passes through several promises, and may then start the
 * next move.
 */
const settled = async () => {
  for (let turn = 0; turn < 5; turn++) await nextTick()
}
/**
 * Starts from the home page, which needs no zone type, so placing the user there requests no move.
 * Without `mode` the user has no valid zone, and the page's request stays pending.
 */
async function openPage(page: ScreenName, mode?: ZoneMode) {
  current.name = 'app.home'
  placeUser(mode)
  await settled()
  // Forgets the calls made during setup but keeps the mock implementations.
  vi.clearAllMocks()
  pendingMoves = []
  current.name = page
  await settled()
}
const requestedZones = () => changeLocation.mock.calls.map(([, , zoneId]) => zoneId)

test.each<[ScreenName, LocationInfo, LocationInfo, ScreenName | undefined]>([
  ['app.temperature', zone('air'), zone('light'), 'app.lighting'],
  ['app.temperature', zone('air'), zone('air'), undefined],
  ['app.lighting', zone('light'), zone('room', true), 'app.workRequest'],
  ['app.lighting', zone('light'), zone('room'), 'app.home'],
  ['app.location', zone('air'), zone('light'), undefined],
  ['app.temperature', {}, zone('light'), undefined],
])('on %s, a move to another zone type opens the matching page, if any', async (page, from, to, expected) => {
  // With no known location the page itself requests no move, so a call to `go` can come only from
  // the event below.
  await openPage(page)
  emit('LocationInfo.userMoved', { from, to })
  expect(go.mock.calls[0]?.[0]).toBe(expected)
})

test('opening a page moves the user to the matching zone type at the same coordinates', async () => {
  await openPage('app.lighting', 'air')
  expect(changeLocation.mock.calls).toEqual([['hq', '3', 'zl', 'Lamps', { x: 1, y: 2 }, 'page']])
  pendingMoves[0]!()
  await settled()
  expect([requestedZones(), current.name]).toEqual([['zl'], 'app.lighting'])
})

test('omits the zone name, and so moves to the centre, if the position lies outside the new zone', async () => {
  await openPage('app.temperature', 'light')
  expect(changeLocation.mock.calls).toEqual([['hq', '3', 'za', undefined, { x: 1, y: 2 }, 'page']])
  // Finishes the move although nothing is checked afterwards; otherwise `moving` would stay true
  // for the next tests.
  pendingMoves[0]!()
  await settled()
})

test('ends in the zone of the latest page when the page changes during a move', async () => {
  await openPage('app.temperature')
  current.name = 'app.lighting'
  await settled()
  // The air request was overwritten by the light one before any location was known, so only `zl`
  // is requested.
  placeUser('air')
  await settled()
  expect(requestedZones(), 'requested only once the user’s location is known').toEqual(['zl'])
  current.name = 'app.temperature'
  await settled()
  // Puts the user in the light zone while the temperature page is open. Once this move ends, the
  // waiting air request starts the second one.
  pendingMoves[0]!()
  await settled()
  pendingMoves[1]!()
  await settled()
  expect([requestedZones(), current.name]).toEqual([['zl', 'za'], 'app.temperature'])
})

test('does not move the user for a page that they have already left', async () => {
  await openPage('app.temperature')
  current.name = 'app.home'
  await settled()
  placeUser('light')
  await settled()
  expect(requestedZones()).toEqual([])
})

test('reports a failed move and goes to the home page, unless the user has already navigated away', async () => {
  const toasts: string[] = []
  onTestFinished(on('toast.showToast', ({ id }) => toasts.push(id)))
  await openPage('app.temperature', 'light')
  pendingMoves[0]!(new Error('refused'))
  await settled()
  expect(current.name).toBe('app.home')

  await openPage('app.temperature', 'light')
  current.name = 'app.location'
  // Rejected after the page has changed: the new page does not need the air zone, so there is
  // neither a redirect nor a second toast.
  pendingMoves[0]!(new Error('refused'))
  await settled()
  expect(current.name).toBe('app.location')
  expect(toasts).toEqual(['locationChangeFailed'])

  await openPage('app.rooms.book', 'air')
  expect(current.name, 'no room at this position').toBe('app.home')
})

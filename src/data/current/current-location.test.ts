/*
 * Checks which room action a described location offers and how the floor name ends up in the tiles
 * path. The real `describe` code runs against a fresh Pinia for each test, with the user placed on
 * a floor through the location store, while the rooms store's `find` is mocked to supply the room.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { useCurrentFeatures } from '../features/current-features-store'
import { useRooms, type LiveRoom } from '../desks-and-rooms/rooms-store'
import { CurrentLocation } from './current-location'
import { toTilesPath } from '../place/tiles-path'
import { useCurrentLocation, type Place } from '../location/current-location-store'

beforeEach(() => {
  setActivePinia(createPinia())
  // The zone's own mode is `air`, so `getZoneId('air')` yields `za-1` and `temperature` is offered
  // in every row. There is no `light` entry, which keeps `lighting` off.
  const place = {
    building: { id: 'b-pav', shortname: 'pav' },
    floor: { id: 'fpav1', name: 'Hall & Garden #1', space_id: 's-1' },
    zone: { mode: 'air', zoneID: 'za-1', otherModeZones: { room: 'zr-1' } },
  }
  useCurrentLocation().update({ real: place as unknown as Place })
})

const booking = (end: number, reservedByCurrentUser: boolean) => ({ end, reservedByCurrentUser, reservationId: 'r-1' })
const later = Date.now() + 3600_000

test.each([
  ['a bookable room', { isBookable: true, occupancy: 'unoccupied' }, 'book-room'],
  ['a room with sensors', { occupancy: 'occupied' }, 'see-room'],
  ['a room without anything', { occupancy: 'disabled' }, undefined],
  ['the own booking', { isBookable: true, events: [booking(later, true)] }, 'see-room-bookings'],
  ['an own booking that is over', { isBookable: true, events: [booking(1, true)] }, 'book-room'],
  ['somebody else’s booking', { isBookable: true, events: [booking(later, false)] }, 'book-room'],
])('%s offers at most one room action, and none with hideNavigation', (_, room, expected) => {
  // The row is spread last, so its `events` replace the empty default.
  const liveRoom = { hasCalendarFeed: true, events: [], ...room } as unknown as LiveRoom
  vi.spyOn(useRooms(), 'find').mockReturnValue(liveRoom)
  const actions = CurrentLocation.get().getAvailableActions()
  const offered = Object.entries(actions).flatMap(([action, isOffered]) => (isOffered ? [action] : []))
  // The comparison includes order: `Object.entries` follows the order in which
  // `getAvailableActions` lists its keys, with the room actions before `temperature`.
  expect(offered).toEqual([...(expected ? [expected] : []), 'temperature'])
  useCurrentFeatures().replace({ hideNavigation: { building: true } })
  // The feature sets actions to false but keeps their keys, so the values are checked rather than
  // the number of entries.
  expect(Object.values(CurrentLocation.get().getAvailableActions())).not.toContain(true)
})

test('URL-encodes the floor name in the tiles path', () => {
  const path = '/manage/building/pav/img/Hall%20%26%20Garden%20%231/s-1/inverted/{z}_{x}_{y}.png'
  expect(CurrentLocation.get().tilesPath).toBe(path)
  expect(toTilesPath('pav', 'Half an emoji \ud83c'), 'a name that was cut').toContain('/Half%20an%20emoji%20%EF%BF%BD/')
})

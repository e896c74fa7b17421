/*
 * Checks how a raw zone schedule becomes booking data: the period and its sold-out days, the spots
 * on offer on one day, and the reservations of the user and their visitors. The helpers build
 * plain schedule objects around a fixed `TODAY`, so no result depends on the clock. The zones
 * returned by `summarizeSchedule` go straight into `findReservation`, which ties the two functions
 * together.
 */
import { expect, test } from 'vitest'
import type { ZoneSchedule } from './bookable-zones-api'
import { parseVisitorText, toVisitorText } from './visitor'
import { findReservation, getBookingDetails, getSpotsOfDay, summarizeSchedule } from './zone-schedule'

const TODAY = '2026-12-21'
const zone = (name: string, period: number, floor = '') => ({
  obfuscated_id: name,
  visname: name,
  capacity: 9,
  floor_filter: floor,
  advance_booking_period: period,
})
/** Builds a zone's bookings for one day, with one reservation per visitor. An empty string stands for the user. */
const entry = (remaining: number, ...visitors: string[]) => ({
  booked_by_current_user: visitors.length > 0,
  remaining_availability: remaining,
  reservations: visitors.map(visitor => ({ reservation_id: `r-${visitor}`, visitor })),
})
const twoZones = (bookings: ZoneSchedule['bookings']) => ({ bookable_zones: [zone('A', 2), zone('B', 3)], bookings })

// The period is at least 1 day. A `NaN` period counts as 0, because a single `NaN` would make the
// whole `Math.max` `NaN`. Floors keep the order of first appearance, without duplicates or empty
// strings.
test.each([
  [[], 1, []],
  [[zone('A', 0)], 1, []],
  [[zone('A', 3, '2'), zone('B', 7), zone('C', 5, '1'), zone('D', NaN, '2')], 7, ['2', '1']],
])('the zones %j give a period of %i days and the floors %j', (zones, advanceBookingPeriod, floors) => {
  const summary = summarizeSchedule({ bookable_zones: zones, bookings: {} }, TODAY)
  expect(summary).toMatchObject({ advanceBookingPeriod, floors })
})

// Zone B has the longest period, 3 days, so the days run from 21 to 23 December and the 24th is
// already outside. A zone without an entry counts as free, so one full entry for two zones does
// not disable the day.
test.each<[string, string, ZoneSchedule['bookings'][string], boolean, boolean]>([
  ['all zones are full', TODAY, { A: entry(0), B: entry(0) }, true, false],
  ['a zone has no entry', TODAY, { A: entry(0) }, false, false],
  ['a zone has a free place', TODAY, { A: entry(0), B: entry(1) }, false, false],
  ['the user holds a place in a full zone', TODAY, { A: entry(0), B: entry(0, '') }, false, true],
  ['the day has passed', '2026-12-20', { A: entry(0, '') }, false, false],
  ['the day is beyond the period', '2026-12-24', { A: entry(0), B: entry(0) }, false, false],
])('marks a day as disabled or reserved when %s', (_, day, entries, isDisabled, isReserved) => {
  const { disabled, userBookings } = summarizeSchedule(twoZones({ [day]: entries }), TODAY)
  expect([disabled.includes(day), day in userBookings]).toEqual([isDisabled, isReserved])
})

// Bay 10 can be booked for 2 days and Bay 2 for today alone. A `NaN` or missing availability falls
// back to the capacity of 9. Natural order puts Bay 2 before Bay 10, where plain text order would
// not.
test.each([
  [TODAY, '', 'Bay 2: 9, Bay 10: 4'],
  [TODAY, '5', 'Bay 10: 4'],
  ['2026-12-22', '', 'Bay 10: 9'],
  ['2026-12-23', '', ''],
  ['2026-12-20', '', ''],
])('on %s with the floor filter "%s", offers "%s"', (day, floor, offered) => {
  const schedule = {
    bookable_zones: [zone('Bay 10', 2, '5'), zone('Bay 2', 1)],
    bookings: { [TODAY]: { 'Bay 10': entry(4), 'Bay 2': entry(NaN) } },
  }
  const spots = getSpotsOfDay(schedule, TODAY, day, floor)
  expect(spots.map(spot => `${spot.spotName}: ${spot.remainingAvailability}`).join(', ')).toBe(offered)
})

test('distinguishes the reservation of the user from those of their visitors', () => {
  const schedule = twoZones({ [TODAY]: { A: entry(1, 'ann'), B: entry(1, 'bob', '', 'cy') } })
  const zones = summarizeSchedule(schedule, TODAY).userBookings[TODAY]!
  expect(['', 'ann', 'dee'].map(visitor => findReservation(zones, visitor)?.spotId)).toEqual(['B', 'A', undefined])
  // Zone B holds three reservations, two of them for visitors, which leaves 10 - 2 = 8. Zone C has
  // no entry, so nothing is taken from the limit.
  expect(['A', 'B', 'C'].map(id => getBookingDetails(schedule, id, TODAY))).toEqual([
    { isBookableByUser: true, visitorsLeft: 9 },
    { isBookableByUser: false, visitorsLeft: 8 },
    { isBookableByUser: true, visitorsLeft: 10 },
  ])
})

test('a "|" in a name or an address does not shift the fields of a visitor', () => {
  // The text has four parts when split at "|". The parser joins everything after the second one,
  // which restores the address.
  const text = toVisitorText({ firstName: 'Ann|Marie', lastName: 'Lee|Ray', email: 'a|b@x.io' })
  expect(parseVisitorText(text)).toEqual({ firstName: 'Ann Marie', lastName: 'Lee Ray', email: 'a|b@x.io' })
})

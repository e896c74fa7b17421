/*
 * Checks that days, times and booking hours follow the building's zone whatever zone the device is
 * in. The first test repeats its cases for every device zone, comparing UTC texts for day borders
 * and texts with an offset for local times. The later tests cover the end of booking hours and the
 * lists of evenly spaced instants.
 */
import { formatISO } from 'date-fns'
import { expect, test, vi } from 'vitest'
import {
  allIntervalsBetween,
  getEndOfDay,
  getFormattedTime,
  getStartOfDay,
  isDateToday,
  isOutsideBookingHours,
  toBuildingTime,
  toDayText,
  toInstant,
} from './zoned-time'

const berlin = 'Europe/Berlin'
const at = Date.parse
const iso = (instant: number) => new Date(instant).toISOString()

/** These device zones change to daylight saving on other days than the building. That must not affect results. */
const devices = ['UTC', 'America/New_York', 'Australia/Lord_Howe', 'America/Santiago']

test.each(devices)('days and times are those of the building for a device in %s', device => {
  vi.stubEnv('TZ', device)
  // Proves that the stub took effect; otherwise the runs could all use one zone and still pass.
  expect(Intl.DateTimeFormat().resolvedOptions().timeZone).toBe(device)

  const days: [zone: string, day: string, start: string, end: string][] = [
    [berlin, '2026-03-08', '2026-03-07T23:00:00.000Z', '2026-03-08T22:59:59.999Z'],
    [berlin, '2026-03-29', '2026-03-28T23:00:00.000Z', '2026-03-29T21:59:59.999Z'],
    [berlin, '2026-10-25', '2026-10-24T22:00:00.000Z', '2026-10-25T22:59:59.999Z'],
    // On these days midnight is repeated or skipped.
    ['America/Santiago', '2026-04-04', '2026-04-04T03:00:00.000Z', '2026-04-05T03:59:59.999Z'],
    ['America/Santiago', '2026-09-06', '2026-09-06T04:00:00.000Z', '2026-09-07T02:59:59.999Z'],
  ]
  for (const [zone, day, start, end] of days) {
    // A day text, a number and a `Date` take different paths through `toInstant`, yet the first
    // and last millisecond must lead to the same day.
    for (const moment of [day, at(start), new Date(end)]) {
      expect([iso(getStartOfDay(moment, zone)), iso(getEndOfDay(moment, zone))]).toEqual([start, end])
      expect(toDayText(moment, zone)).toBe(day)
    }
    expect(isDateToday(day, at(end), zone)).toBe(true)
    expect(isDateToday(day, at(end) + 1, zone)).toBe(false)
  }

  // On March 29, 02:30 does not exist in Berlin and moves on by the one-hour gap to 03:30. On
  // October 25 it occurs twice, and the first, at +02:00, is chosen. March 8 is ordinary in
  // Berlin, but 02:30 is skipped on a New York device.
  const times: [text: string, inBuilding: string][] = [
    ['2026-03-08T02:30', '2026-03-08T02:30:00+01:00'],
    ['2026-03-29T02:30:00', '2026-03-29T03:30:00+02:00'],
    ['2026-10-25T02:30', '2026-10-25T02:30:00+02:00'],
    ['2026-10-25T03:00', '2026-10-25T03:00:00+01:00'],
    ['2026-12-21T08:15:00Z', '2026-12-21T09:15:00+01:00'],
    ['2026-12-21T03:15:00-05:00', '2026-12-21T09:15:00+01:00'],
  ]
  for (const [text, inBuilding] of times) {
    expect(formatISO(toBuildingTime(text, berlin))).toBe(inBuilding)
    expect(toInstant(inBuilding, berlin)).toBe(toInstant(text, berlin))
  }

  // Only fields down to the minute are copied, so the 42 seconds become 0.
  const shown = getFormattedTime('2026-12-21T09:15:42', berlin)
  expect([shown.getDate(), shown.getHours(), shown.getMinutes(), shown.getSeconds()]).toEqual([21, 9, 15, 0])
})

test('isOutsideBookingHours is true only after the booking end on the building’s current day', () => {
  vi.stubEnv('TZ', 'America/New_York')
  // The comparison is strict, so 18:00 itself is still inside. An empty booking end counts as 24
  // hours, which no time of day exceeds.
  const cases: [day: string, now: string, bookingEnd: string, outside: boolean][] = [
    ['2026-12-21', '2026-12-21T19:00+01:00', '18:00:00', true],
    ['2026-12-21', '2026-12-21T19:00+01:00', '18:00', true],
    ['2026-12-21', '2026-12-21T18:00+01:00', '18:00:00', false],
    ['2026-12-22', '2026-12-21T19:00+01:00', '18:00:00', false],
    ['2026-12-21', '2026-12-21T23:59+01:00', '', false],
    // In New York it is still the day before.
    ['2026-12-21', '2026-12-21T05:30+01:00', '05:00', true],
    ['2026-12-20', '2026-12-21T05:30+01:00', '05:00', false],
    ['2026-03-29', '2026-03-29T17:59+02:00', '18:00', false],
    ['2026-10-25', '2026-10-25T18:01+01:00', '18:00', true],
  ]
  for (const [day, now, bookingEnd, outside] of cases)
    expect(isOutsideBookingHours(day, at(now), berlin, bookingEnd), `${day} at ${now}`).toBe(outside)
})

test('intervals include both ends', () => {
  const nine = at('2026-12-21T09:00Z')
  const minutes = (end: number, step?: number) =>
    allIntervalsBetween(nine, nine + end * 60_000, step).map(instant => (instant - nine) / 60_000)
  expect(minutes(60)).toEqual([0, 15, 30, 45, 60])
  expect(minutes(59, 30)).toEqual([0, 30])
  expect(minutes(0)).toEqual([0])
  // The length is floor(-1 / 15) + 1 = 0, so an end before the start gives an empty list.
  expect(minutes(-1)).toEqual([])
})

/*
 * Checks the time helpers against instants written as ISO texts, which `at` parses to
 * milliseconds. These texts carry "Z" or an offset, so the device zone cannot shift an expected
 * value. Tests whose result depends on the device zone stub `TZ` before they call a helper. The
 * last test also passes Berlin as the zone, so a helper that read the device's calendar instead
 * would fail.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  atLeastMinutesAfter,
  endOfDeviceDay,
  isLocalToday,
  isLocalYesterday,
  nextQuarterHour,
  parseTimeOfDay,
  roundToMinutes,
  splitIntoDailyWindows,
  subtractDays,
} from './time-utils'

const at = Date.parse
// `setSystemTime` replaces `Date` even without fake timers, so the real clock has to be restored
// after each test.
afterEach(() => void vi.useRealTimers())

test('rounds times to steps, and nextQuarterHour is always later than its input', () => {
  const time = (text: string) => at(`2026-12-21T${text}Z`)
  expect(roundToMinutes(15, time('10:01'))).toBe(time('10:15'))
  // A time already on a step stays put, because `Math.ceil` leaves a whole quotient unchanged.
  expect(roundToMinutes(15, time('10:15'))).toBe(time('10:15'))
  expect(roundToMinutes(15, time('10:14'), Math.floor)).toBe(time('10:00'))
  expect(nextQuarterHour(time('10:14:59'))).toBe(time('10:15'))
  // At 10:15 the remainder is 0, so a full quarter hour is added.
  expect(nextQuarterHour(time('10:15'))).toBe(time('10:30'))
})

test('today and yesterday follow the device’s time zone, also on days with 23 or 25 hours', () => {
  vi.stubEnv('TZ', 'America/New_York')
  // The clocks change on March 8 and November 1. In the last row, 24 hours before 23:30-05:00 is
  // 00:30-04:00 on the same day, so "yesterday" cannot be found by subtracting 24 hours.
  const cases: [now: string, yesterdayStart: string, todayStart: string, todayEnd: string][] = [
    ['2026-03-08T23:30-04:00', '2026-03-07T00:00-05:00', '2026-03-08T00:00-05:00', '2026-03-09T00:00-04:00'],
    ['2026-11-02T00:10-05:00', '2026-11-01T00:00-04:00', '2026-11-02T00:00-05:00', '2026-11-03T00:00-05:00'],
    ['2026-11-01T23:30-05:00', '2026-10-31T00:00-04:00', '2026-11-01T00:00-04:00', '2026-11-02T00:00-05:00'],
  ]
  for (const [now, yesterdayStart, todayStart, todayEnd] of cases) {
    vi.setSystemTime(now)
    // Takes the last millisecond before yesterday, then the first and last of yesterday and of
    // today, so an error of one millisecond at any border shows.
    const borders = [at(yesterdayStart) - 1, at(yesterdayStart), at(todayStart) - 1, at(todayStart), at(todayEnd) - 1]
    expect(borders.map(isLocalYesterday), now).toEqual([false, true, true, false, false])
    expect(borders.map(isLocalToday), now).toEqual([false, false, false, true, true])
    expect(endOfDeviceDay(), now).toBe(at(todayEnd) - 1)
  }
})

test('atLeastMinutesAfter includes the boundary, and subtractDays ignores a clock change', () => {
  expect(atLeastMinutesAfter(at('2026-12-21T10:00Z'), at('2026-12-21T10:15Z'), 15)).toBe(true)
  expect(atLeastMinutesAfter(at('2026-12-21T10:00Z'), at('2026-12-21T10:14:59Z'), 15)).toBe(false)
  vi.stubEnv('TZ', 'America/New_York')
  // 24 hours before noon is 11:00, because the clocks went forward in between.
  expect(subtractDays(at('2026-03-08T12:00-04:00'), 1)).toBe(at('2026-03-07T11:00-05:00'))
})

test('parses a time of day with or without seconds and treats other input as not set', () => {
  expect(parseTimeOfDay('08:05:09')).toEqual({ hour: 8, minute: 5, second: 9 })
  expect(parseTimeOfDay('18:30')).toEqual({ hour: 18, minute: 30, second: 0 })
  // The hour may have one digit, but minutes and seconds need two, and the anchored pattern
  // rejects a fourth group.
  for (const text of ['', '8', '8:5', 'ab:cd:ef', '08:00:00:00']) expect(parseTimeOfDay(text)).toEqual({})
})

test('splits a range into the building’s daily hours', () => {
  vi.stubEnv('TZ', 'America/New_York')
  const office: [string, string] = ['08:00:00', '18:00:00']
  // Each window starts at the later of range start and opening, and ends at the earlier of range
  // end and closing. From 19:00 to 21:00 that gives 19:00 to 18:00, which is dropped because the
  // end is not after the start.
  const cases: [range: [string, string], hours: [string, string], windows: [string, string][]][] = [
    [
      ['2026-12-21T07:00+01:00', '2026-12-23T20:00+01:00'],
      office,
      [
        ['2026-12-21T08:00+01:00', '2026-12-21T18:00+01:00'],
        ['2026-12-22T08:00+01:00', '2026-12-22T18:00+01:00'],
        ['2026-12-23T08:00+01:00', '2026-12-23T18:00+01:00'],
      ],
    ],
    [
      ['2026-12-21T09:10+01:00', '2026-12-21T10:20+01:00'],
      office,
      [['2026-12-21T09:10+01:00', '2026-12-21T10:20+01:00']],
    ],
    [['2026-12-21T19:00+01:00', '2026-12-21T21:00+01:00'], office, []],
    // Both clock changes of Berlin; the first range spans less than 24 hours and still two days.
    [
      ['2026-03-28T17:00+01:00', '2026-03-29T09:00+02:00'],
      office,
      [
        ['2026-03-28T17:00+01:00', '2026-03-28T18:00+01:00'],
        ['2026-03-29T08:00+02:00', '2026-03-29T09:00+02:00'],
      ],
    ],
    [
      ['2026-10-24T17:00+02:00', '2026-10-25T20:00+01:00'],
      office,
      [
        ['2026-10-24T17:00+02:00', '2026-10-24T18:00+02:00'],
        ['2026-10-25T08:00+01:00', '2026-10-25T18:00+01:00'],
      ],
    ],
    // One day in New York, two in Berlin. With no daily hours set, the range is split at midnight only.
    [
      ['2026-12-21T22:00+01:00', '2026-12-22T02:00+01:00'],
      ['', ''],
      [
        ['2026-12-21T22:00+01:00', '2026-12-22T00:00+01:00'],
        ['2026-12-22T00:00+01:00', '2026-12-22T02:00+01:00'],
      ],
    ],
  ]
  const instants = ([start, end]: [string, string]) => ({ start: at(start), end: at(end) })
  for (const [range, [start, end], windows] of cases)
    expect(splitIntoDailyWindows(instants(range), { start, end }, 'Europe/Berlin')).toEqual(windows.map(instants))
})

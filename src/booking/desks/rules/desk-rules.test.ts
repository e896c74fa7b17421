/*
 * Tests the desk booking rules in two ways. Tables of named cases use three January days in Los
 * Angeles, written as short texts that the helpers turn into instants and schedules. The last
 * block draws random schedules and compares the start options, the end options and the planned
 * intervals with a separate count of free quarter hours. There each result feeds the next: a start
 * is picked from the options, an end from those for that start, and both go into the plan.
 */
import { describe, expect, test } from 'vitest'
import type { Day, Ms } from '../../../base/records/common'
import { addDays } from '../../../base/time/days'
import type { TimeRange } from '../../../base/time/time-utils'
import { MINUTE, toWallClock } from '../../../base/time/time-zone'
import { toInstant } from '../../../base/time/zoned-time'
import { getConflicts } from './conflicts'
import { getBookedOutDays, getOwnDays } from './desk-days'
import { planBooking } from './desk-plan'
import type { DeskSchedule } from './desk-schedule'
import { getEndTimeOptions, getStartTimeOptions, keepTime } from './desk-times'

const tz = 'America/Los_Angeles'
/**
 * The keys must have three letters, because `at` and `range` cut their texts at fixed positions.
 */
const days = { Mon: '2026-01-12', Tue: '2026-01-13', Wed: '2026-01-14' }
type Weekday = keyof typeof days

/** Parses a time such as "Mon 09:00". */
const at = (text: string) => toInstant(`${days[text.slice(0, 3) as Weekday]}T${text.slice(4)}`, tz)
/** Parses a range such as "Mon 09:00-17:00". */
const range = (text: string) => ({ start: at(text.slice(0, 9)), end: at(`${text.slice(0, 4)}${text.slice(10)}`) })
/**
 * The wall clock is stored as if it were UTC, so the hour and minute in the ISO text are the local
 * ones.
 */
const clock = (time: Ms) => new Date(toWallClock(time, tz)).toISOString().slice(11, 16)
/** The first two options and the last one. */
const outline = (options: Ms[]) => [...options.slice(0, 2), ...options.slice(2).slice(-1)].map(clock).join(' ')

interface Case {
  now?: string
  others?: string[]
  own?: string[]
  edited?: string
  closes?: string
  isHourly?: boolean
}
/**
 * Ownership is looked up by text, so a range listed in both `others` and `own` would count as the
 * user's twice. The events are not sorted here: a case in which their order matters must list them
 * by start.
 */
const scheduleOf = ({ now = 'Mon 07:00', others = [], own = [], edited, closes, isHourly }: Case): DeskSchedule => ({
  now: at(now),
  tz,
  hours: { start: '09:00:00', end: closes ?? '18:00:00' },
  isHourly: isHourly ?? true,
  events: [...others, ...own].map(text => ({ ...range(text), reservedByCurrentUser: own.includes(text) })),
  edited: edited ? range(edited) : undefined,
})

// With a booking from 10:00 to 12:00, a start at 09:00 just fits, because its hour ends at 10:00.
// A start at 09:15 would run to 10:15, so the next option is 12:00. The last is closing time minus
// 60 minutes: 17:00.
test.each<[string, Case, string]>([
  ['a free day offers the hours up to one hour before closing', {}, '09:00 09:15 17:00'],
  ['today begins with now', { now: 'Mon 10:07' }, '10:07 10:15 17:00'],
  ['nothing starts within an hour of a booking', { others: ['Mon 10:00-12:00'] }, '09:00 12:00 17:00'],
  ['nothing starts after closing', { now: 'Mon 18:30' }, ''],
  ['the changed booking keeps its start', { edited: 'Mon 09:07-11:00' }, '09:00 09:07 17:00'],
  ['a running booking starts now', { now: 'Mon 10:07', edited: 'Mon 09:00-11:00' }, '10:07 10:15 17:00'],
])('start times: %s', (_, given, expected) => {
  expect(outline(getStartTimeOptions(days.Mon, scheduleOf(given)))).toBe(expected)
})

// The last two cases differ only in `now`. At 07:00, moving the start from 09:00 to 10:45 would
// leave 15 minutes until 11:00, so that end is dropped and 11:45 comes first. At 10:45 the booking
// is already running and its start counts as now, so 11:00 stays.
test.each<[string, string, Weekday, Case, string]>([
  ['the first is an hour after the start', 'Mon 10:07', 'Mon', {}, '11:15 11:30 18:00'],
  ['a booking at the earliest end is not crossed', 'Mon 10:00', 'Mon', { others: ['Mon 11:00-12:00'] }, '11:00'],
  ['a closing time off the grid is the last', 'Mon 09:00', 'Mon', { closes: '17:50:30' }, '10:00 10:15 17:50'],
  ['an unset closing time is midnight', 'Mon 22:00', 'Mon', { closes: '' }, '23:00 23:15 00:00'],
  ['several days may cross bookings', 'Mon 09:00', 'Wed', { others: ['Wed 11:00-12:00'] }, '10:00 10:15 18:00'],
  ['the changed booking keeps its end', 'Mon 09:00', 'Mon', { edited: 'Mon 09:00-10:05' }, '10:00 10:05 18:00'],
  ['a later start leaves an hour', 'Mon 10:45', 'Mon', { edited: 'Mon 09:00-11:00' }, '11:45 12:00 18:00'],
  ['an ending booking stays', 'Mon 10:45', 'Mon', { now: 'Mon 10:45', edited: 'Mon 09:00-11:00' }, '11:00 11:45 18:00'],
])('end times: %s', (_, start, lastDay, given, expected) => {
  expect(outline(getEndTimeOptions(at(start), days[lastDay], scheduleOf(given)))).toBe(expected)
})

// 10:00 is found by its time of day, since Tuesday's instant differs from Monday's. 08:00 is not
// on offer, so the first option replaces it.
test.each([
  ['Mon 10:00', 'Tue 10:00'],
  ['Mon 08:00', 'Tue 09:00'],
])('the chosen time %s becomes %s on another day', (chosen, expected) => {
  expect(keepTime(at(chosen), [at('Tue 09:00'), at('Tue 10:00')], tz)).toBe(at(expected))
})

// The 60 free minutes must be in one piece. A booking from 09:30 to 17:30 leaves half an hour at
// each end of the day, so Tuesday is booked out.
test.each<[string, Case, Weekday[]]>([
  ['a late booking leaves the day open', { others: ['Tue 17:30-18:00'] }, []],
  ['a day without a free hour is booked out', { others: ['Tue 09:30-17:30'] }, ['Tue']],
  ['free hours that are over do not count', { now: 'Mon 12:00', others: ['Mon 12:30-18:00'] }, ['Mon']],
  ['the day of the changed booking stays open', { others: ['Tue 09:30-18:00'], edited: 'Tue 09:00-09:30' }, []],
  ['by the day, any booking takes it', { isHourly: false, others: ['Tue 12:00-13:00'] }, ['Tue']],
])('booked-out days: %s', (_, given, expected) => {
  expect(getBookedOutDays(scheduleOf(given))).toEqual(expected.map(day => days[day]))
})

test('marks the days that the user has booked only if desks are booked by the day', () => {
  const given = { own: ['Mon 09:00-18:00'], others: ['Tue 09:00-18:00'] }
  expect(getOwnDays(scheduleOf({ ...given, isHourly: false }))).toEqual([days.Mon])
  expect(getOwnDays(scheduleOf(given))).toEqual([])
})

describe('planBooking', () => {
  const wholeWeek: Weekday[] = ['Mon', 'Tue', 'Wed']
  const others = ['Tue 10:00-12:00']

  // Results that a case leaves out are checked too: no taken days, no split and an undefined
  // `replacement`. In the split case with an edited booking, 09:00-17:00 minus 10:00-12:00 leaves
  // two parts, and the edited 14:00-16:00 overlaps only the second.
  test.each<[string, Case, Weekday[], string[], { takenDays?: Weekday[]; isSplit?: boolean; replacement?: string }]>([
    [
      "another person's booking splits a day, the user's own does not",
      { others, own: ['Wed 10:00-12:00'] },
      wholeWeek,
      ['Mon 09:00-17:00', 'Tue 09:00-10:00', 'Tue 12:00-17:00', 'Wed 09:00-17:00'],
      { isSplit: true },
    ],
    [
      'a day on which others have all the chosen hours is left out and named',
      { others: ['Tue 08:00-12:00', 'Tue 12:00-17:30'] },
      wholeWeek,
      ['Mon 09:00-17:00', 'Wed 09:00-17:00'],
      { takenDays: ['Tue'] },
    ],
    ['a day that is not chosen does not count', { others }, ['Mon', 'Wed'], ['Mon 09:00-17:00', 'Wed 09:00-17:00'], {}],
    [
      'the edited booking stays on its own day',
      { edited: 'Tue 10:00-12:00' },
      ['Mon', 'Tue'],
      ['Mon 09:00-17:00', 'Tue 09:00-17:00'],
      { replacement: 'Tue 09:00-17:00' },
    ],
    [
      'the edited booking becomes the part that it overlaps',
      { others, edited: 'Tue 14:00-16:00' },
      ['Tue'],
      ['Tue 09:00-10:00', 'Tue 12:00-17:00'],
      { isSplit: true, replacement: 'Tue 12:00-17:00' },
    ],
    [
      'the edited booking stays unchanged if others have the new hours',
      { others: ['Tue 09:00-17:00'], edited: 'Tue 17:00-18:00' },
      ['Mon', 'Tue'],
      ['Mon 09:00-17:00'],
      { takenDays: ['Tue'] },
    ],
    [
      'the edited booking moves if its day is not chosen',
      { edited: 'Tue 10:00-12:00' },
      ['Wed'],
      ['Wed 09:00-17:00'],
      { replacement: 'Wed 09:00-17:00' },
    ],
  ])('%s', (_, given, chosen, intervals, { takenDays = [], isSplit = false, replacement }) => {
    // The cases list their days in date order, so the first and last are also the earliest and
    // latest, as `DeskChoice` requires.
    const choice = {
      days: chosen.map(day => days[day]),
      startTime: at(`${chosen[0]!} 09:00`),
      endTime: at(`${chosen.at(-1)!} 17:00`),
    }
    expect(planBooking(choice, scheduleOf(given))).toMatchObject({
      intervals: intervals.map(range),
      takenDays: takenDays.map(day => days[day]),
      hasSplitBookings: isSplit,
      replacement: replacement && range(replacement),
    })
  })

  test.each([
    ['Mon 10:07', ['Wed 09:00-18:00', 'Mon 10:07-18:00']],
    ['Mon 18:30', ['Wed 09:00-18:00']],
  ])('a whole-day booking made at %s keeps the days in the chosen order and skips past time', (now, expected) => {
    // Booking by the day does not read the chosen times, so null is enough. At 18:30, Monday's
    // window would start after its end at 18:00 and is dropped.
    const choice = { days: [days.Wed, days.Mon], startTime: null, endTime: null }
    expect(planBooking(choice, scheduleOf({ now, isHourly: false })).intervals).toEqual(expected.map(range))
  })
})

test('a booking that only touches an interval is no conflict', () => {
  // The first booking ends when the interval starts and the last starts when it ends. The middle
  // one overlaps it by 15 minutes.
  const bookings = ['Mon 08:00-09:00', 'Mon 11:45-13:00', 'Mon 12:00-13:00'].map(range)
  expect(getConflicts([range('Mon 09:00-12:00')], bookings)).toEqual([bookings[1]])
})

describe('random schedules, compared with a brute-force grid of quarter hours', () => {
  const QUARTER = 15 * MINUTE
  // The fixed seed repeats the same schedules in each full run, so a failure can be reproduced.
  // The cases share it: an added case or call of `random` changes the schedules drawn after it.
  let seed = 1
  const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below
  const pick = <T>(list: readonly T[]) => list[random(list.length)]!

  /** The quarter hours of three days, labelled by `Intl` and thus independently of the code under test. */
  function createGrid(firstDay: Day, timeZone: string) {
    // The Swedish format gives texts such as "2026-03-28 08:00", which split into a day and a time
    // that sort correctly as text.
    const format = new Intl.DateTimeFormat('sv', { timeZone, dateStyle: 'short', timeStyle: 'short' })
    const gridDays = [0, 1, 2].map(ahead => addDays(firstDay, ahead))
    // Five UTC days from the day before contain the three local days in the zones used here, even
    // when one has 25 hours. The filter below removes the surplus.
    const cells = Array.from({ length: 5 * 96 }, (_, index) => {
      const start = Date.parse(addDays(firstDay, -1)) + index * QUARTER
      const [day = '', time = ''] = format.format(start).split(' ')
      return { start, day, time }
    })
    return { gridDays, cells: cells.filter(({ day }) => gridDays.includes(day)) }
  }
  const covers = (ranges: readonly TimeRange[], time: Ms) =>
    ranges.some(({ start, end }) => start <= time && time < end)

  // The first four start on the day before a clock change, so the middle day has 23 or 25 hours.
  // Kathmandu's offset of 5:45 is not a whole hour but still fits the quarter-hour grid.
  test.each([
    ['Europe/Berlin', '2026-03-28'],
    ['Europe/Berlin', '2026-10-24'],
    ['America/Los_Angeles', '2026-03-07'],
    ['America/Los_Angeles', '2026-10-31'],
    ['Asia/Kathmandu', '2026-06-01'],
  ])('starts, ends and intervals agree in %s from %s', (timeZone, firstDay) => {
    const { gridDays, cells } = createGrid(firstDay, timeZone)
    for (let round = 0; round < 60; round++) {
      const hours = pick([
        { start: '08:00', end: '18:00' },
        { start: '00:00', end: '24:00' },
      ])
      // Up to six bookings of 15 minutes to 4 hours, which may overlap each other. They are sorted
      // because the rules expect events in order of their start.
      const events = Array.from({ length: random(7) }, () => pick(cells).start)
        .sort((a, b) => a - b)
        .map(start => ({ start, end: start + (1 + random(16)) * QUARTER, reservedByCurrentUser: false }))
      // One of the first 60 quarters, so now lies between 00:00 and 14:45 on the first day.
      const now = cells[random(60)]!.start
      const schedule = { now, tz: timeZone, hours, isHourly: true, events }
      const chosenDays = pick([[pick(gridDays)], gridDays, [gridDays[0]!, gridDays[2]!]])

      // Times compare as text because they have two-digit hours. "24:00" is greater than every
      // label, so it keeps the whole day open.
      const open = cells.filter(({ start, time }) => start >= now && time >= hours.start && time < hours.end)
      const free = open.filter(({ start }) => !covers(events, start))
      const freeOnFirstDay = new Set(free.filter(({ day }) => day === chosenDays[0]).map(({ start }) => start))
      // Counts the free quarters in a row from `time`. It stops at the first one that is booked,
      // closed, past or on another day.
      const countFreeFrom = (time: Ms): number => (freeOnFirstDay.has(time) ? 1 + countFreeFrom(time + QUARTER) : 0)

      const starts = getStartTimeOptions(chosenDays[0]!, schedule)
      // Four quarters are the minimum length of 60 minutes.
      expect(starts).toEqual([...freeOnFirstDay].filter(time => countFreeFrom(time) >= 4))
      if (!starts.length) continue

      const startTime = pick(starts)
      const ends = getEndTimeOptions(startTime, chosenDays.at(-1)!, schedule)
      const endTime = pick(ends)
      const { intervals } = planBooking({ days: chosenDays, startTime, endTime }, schedule)
      const booked = cells.filter(({ start }) => covers(intervals, start))

      if (chosenDays.length === 1) {
        // With n free quarters, the lengths run from 4 to n, which makes n - 3 options. Six free
        // quarters give 4, 5 and 6: ends after 60, 75 and 90 minutes.
        const lengths = Array.from({ length: countFreeFrom(startTime) - 3 }, (_, index) => index + 4)
        expect(ends).toEqual(lengths.map(quarters => startTime + quarters * QUARTER))
        expect(intervals).toEqual([{ start: startTime, end: endTime }])
        continue
      }
      const from = cells.find(({ start }) => start === startTime)!.time
      // The end itself may be midnight after the last day, which has no cell, so the last booked
      // quarter is looked up instead. An end at 17:00 gives 16:45, hence the `<=` below.
      const lastQuarter = cells.find(({ start }) => start === endTime - QUARTER)!.time
      // The clocks change between 01:00 and 03:00, where a time of day may be missing or occur twice.
      const isClear = ({ time }: { time: string }) => time < '01:00' || time >= '04:00'
      const expected = free.filter(({ day, time }) => chosenDays.includes(day) && time >= from && time <= lastQuarter)
      expect(booked.filter(isClear)).toEqual(expected.filter(isClear))
    }
  })
})

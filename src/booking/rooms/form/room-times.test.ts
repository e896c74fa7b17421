/*
 * Checks how the room form turns a schedule and a possibly outdated choice into times, options and
 * date limits. Most cases start from one base schedule, change a few of its fields and compare a
 * short text of wall-clock times in the building's zone. The picking and prefilling functions
 * return a choice, which some tests pass on to `resolveTimes` to see what the form would display.
 * One test instead compares the options with a simple model of the free quarter hours, using
 * repeatable pseudo-random bookings.
 */
import { expect, test } from 'vitest'
import type { RoomEvent } from '../../../base/records/bookings'
import type { TimeRange } from '../../../base/time/time-utils'
import { MINUTE, toWallClock } from '../../../base/time/time-zone'
import { toDayText, toInstant } from '../../../base/time/zoned-time'
import { minsAndHrs } from './mins-and-hrs'
import {
  getDateRangeLimits,
  pickDay,
  pickTimes,
  prefillFromAddress,
  prefillFromSubfilters,
  resolveTimes,
  type RoomSchedule,
  type TimeChoice,
} from './room-times'

const tz = 'America/Los_Angeles'
const [TODAY, TOMORROW] = ['2026-12-21', '2026-12-22']
/**
 * Accepts "24:00", which is the midnight that starts the next day.
 */
const at = (time: string, day = TODAY) => toInstant(`${day}T${time}`, tz)
const range = (start: string, end: string, day = TODAY) => ({ start: at(start, day), end: at(end, day) })
const booked = (...times: Parameters<typeof range>) => range(...times) as RoomEvent
/**
 * Shifts the instant to wall-clock time so that the UTC text shows local hours. Seconds are cut
 * off, so the last millisecond of a day reads "23:59".
 */
const clock = (time?: number) => (time ? new Date(toWallClock(time, tz)).toISOString().slice(11, 16) : 'none')

/**
 * With seven bookable days from December 21, the last one is December 27.
 */
const building = {
  tz,
  dayStart: '08:00:00',
  dayEnd: '18:00:00',
  roomAdvanceBookingPeriod: 7,
  deskReservationStart: '',
  deskReservationEnd: '',
  deskAdvanceBookingPeriod: 0,
}
/**
 * "Now" is deliberately off the quarter-hour grid. The start 10:07 is offered as it is, but ends
 * begin at 10:30: the next grid time is 10:15, and one step is added to it. The default end is the
 * second option, 10:45.
 */
const scheduleWith = (changes: Partial<RoomSchedule> = {}): RoomSchedule => ({
  now: at('10:07'),
  building,
  nonWorkingDays: ['2026-12-26'],
  events: [],
  ...changes,
})

/**
 * Shows only the first and last option of each list, so a gap in between, such as a booking from
 * 11:00 to 12:00, does not appear in the text.
 */
function summarize(changes: Partial<RoomSchedule>, choice: TimeChoice) {
  const { start, end, startTimes, endTimes } = resolveTimes(scheduleWith(changes), choice)
  const span = (times: number[]) => `${clock(times[0])}..${clock(times.at(-1))}`
  return `${clock(start)}-${clock(end)} starts ${span(startTimes)} ends ${span(endTimes)}`
}

/**
 * Began before "now" at 10:07, so its start is in the past and stays on offer only because it
 * belongs to the booking being changed.
 */
const running = range('09:00', '11:00')
const offGrid = range('14:10', '14:50')
/**
 * Ends two hours after closing time. As the booking being changed it may keep these times or
 * become shorter, but a longer version has to follow the normal limits.
 */
const late = range('17:00', '20:00')
const early = range('07:00', '09:00')
/**
 * Because of `isPicked`, a time that is no longer available is cleared instead of replaced by a
 * default.
 */
const picked = { day: TODAY, ...range('14:00', '16:00'), isPicked: true }
/**
 * Closing at midnight makes the day's last millisecond the final end, since midnight itself
 * already belongs to the next day.
 */
const allDay = { building: { ...building, dayEnd: '24:00:00' } }

// prettier-ignore
test.each<[string, Partial<RoomSchedule>, TimeChoice, string]>([
  ['a free day', {}, {}, '10:07-10:45 starts 10:07..17:45 ends 10:30..18:00'],
  ['before opening', { now: at('06:00') }, {}, '08:00-08:30 starts 08:00..17:45 ends 08:15..18:00'],
  ['after closing', { now: at('18:20') }, {}, '18:20-19:20 starts 18:20..18:20 ends 19:20..19:20'],
  ['a later booking', { events: [booked('11:00', '12:00')] }, { start: at('10:45') }, '10:45-11:00 starts 10:07..17:45 ends 11:00..11:00'],
  ['a start that is taken', { events: [booked('11:00', '12:00')] }, { start: at('11:15') }, 'none-none starts 10:07..17:45 ends none..none'],
  ['a maximum duration', { maxDurationTime: 60 }, range('11:00', '15:00'), '11:00-11:30 starts 10:07..17:45 ends 11:15..12:00'],
  ['a lead time', { leadTime: 90 }, {}, '10:07-10:45 starts 10:07..11:30 ends 10:30..18:00'],
  ['a start beyond the lead time', { leadTime: 90 }, { start: at('15:00') }, 'none-none starts 10:07..11:30 ends none..none'],
  ['a non-working day', {}, { day: '2026-12-26' }, 'none-none starts none..none ends none..none'],
  ['closing at midnight', allDay, { start: at('23:45') }, '23:45-23:59 starts 10:07..23:45 ends 23:59..23:59'],
  ['an end at midnight', allDay, range('23:00', '24:00'), '23:00-23:59 starts 10:07..23:45 ends 23:15..23:59'],
  ['a running booking', { booking: running }, running, '09:00-11:00 starts 09:00..17:45 ends 09:15..18:00'],
  ['a running booking moved to a past "now"', { booking: running }, { day: TODAY, ...range('10:05', '11:00') }, '10:07-11:00 starts 09:00..17:45 ends 10:30..18:00'],
  ['a booking off the grid', { booking: offGrid }, offGrid, '14:10-14:50 starts 10:07..17:45 ends 14:30..18:00'],
  ['a choice from yesterday', { now: at('09:00', TOMORROW) }, { day: TODAY, ...range('14:00', '15:00') }, '09:00-09:30 starts 09:00..17:45 ends 09:15..18:00'],
  ['a booking outside the hours', { booking: late }, {}, '17:00-20:00 starts 10:07..17:45 ends 17:15..20:00'],
  ['a booking after closing', { booking: late, now: at('18:20') }, {}, '17:00-20:00 starts 17:00..18:20 ends 17:15..20:00'],
  ['a booking on a day off', { booking: late, nonWorkingDays: [TODAY] }, {}, '17:00-20:00 starts 17:00..17:00 ends 17:15..20:00'],
  ['a booking that is too long', { booking: late, maxDurationTime: 60 }, {}, '17:00-20:00 starts 10:07..17:45 ends 17:15..20:00'],
  ['a shortened booking outside the hours', { booking: late }, { day: TODAY, ...range('17:30', '18:00') }, '17:30-18:00 starts 10:07..17:45 ends 17:45..20:00'],
  ['a shortened booking before the hours', { booking: early, now: at('06:00') }, { day: TODAY, ...range('08:00', '09:00') }, '08:00-09:00 starts 07:00..17:45 ends 08:15..18:00'],
  ['a double-booked room', { booking: late, events: [booked('16:30', '17:30')] }, {}, '17:00-20:00 starts 10:07..17:45 ends 20:00..20:00'],
  ['a picked start that is taken', { events: [booked('14:00', '15:00')] }, picked, 'none-16:00 starts 10:07..17:45 ends none..none'],
  ['a picked end that is taken', { events: [booked('15:00', '16:00')] }, picked, '14:00-none starts 10:07..17:45 ends 14:15..15:00'],
  ['a picked start that has passed', { now: at('14:05') }, picked, '14:05-16:00 starts 14:05..17:45 ends 14:30..18:00'],
  ['a picked start that has passed just before a booking', { now: at('14:05'), events: [booked('14:15', '15:00')] }, picked, 'none-16:00 starts 15:00..17:45 ends none..none'],
])('resolves the times for %s', (_, changes, choice, expected) => expect(summarize(changes, choice)).toBe(expected))

// A start of 16:00 makes the booking longer, so its end at 20:00 loses its exemption. The ends
// then stop at 18:00, and the second option, 16:30, replaces it. Picking the old times again gives
// an empty choice, with which the form follows the booking.
test.each([
  ['the start', range('18:00', '20:00'), range('18:00', '20:00')],
  ['an earlier end', range('17:00', '17:30'), range('17:00', '17:30')],
  ['an earlier start', range('16:00', '20:00'), range('16:00', '16:30')],
  ['the old times', late, {}],
])(
  'after picking %s, a booking outside the hours keeps its other time unless it gets longer',
  (_, picked, expected) => {
    const { start, end } = pickTimes(scheduleWith({ booking: late }), { day: TODAY, ...picked })
    expect({ start, end }).toEqual({ start: undefined, end: undefined, ...expected })
  },
)

const meeting = range('14:00', '15:00')

// prettier-ignore
test.each<[string, Partial<RoomSchedule>, string, TimeRange | undefined, string]>([
  ['the hours of the booking', { booking: meeting }, TOMORROW, undefined, '14:00-15:00'],
  ['the hours last chosen', { booking: late }, TOMORROW, meeting, '14:00-15:00'],
  ['no start that is taken', { events: [booked('13:00', '14:30', TOMORROW)] }, TOMORROW, meeting, 'none-15:00'],
  ['no end after closing time', { booking: late }, TOMORROW, undefined, '17:00-none'],
  ['the next quarter hour in place of "now"', {}, TOMORROW, range('10:07', '11:00'), '10:15-11:00'],
  ['no start in the past', {}, TODAY, range('09:00', '11:00', TOMORROW), 'none-11:00'],
  ['the past start of its own booking', { booking: running }, TODAY, range('09:00', '11:00', TOMORROW), '09:00-11:00'],
  ['the first free times if nothing was chosen', {}, TOMORROW, undefined, '08:00-08:30'],
])('a newly picked day has %s', (_, changes, day, hours, expected) => {
  // The anchor and the trailing space limit the comparison to the chosen start and end, whatever
  // options follow.
  expect(summarize(changes, pickDay(scheduleWith(changes), day, hours))).toMatch(new RegExp(`^${expected} `))
})

// The two fixed dates are the days on which the clocks change in this zone. They have 92 and 100
// quarter hours instead of 96, so a calculation that assumes 24 hours would fail here.
test.each(['2026-03-08', '2026-11-01', TOMORROW])('offers exactly the free quarter hours of %s', day => {
  let seed = 1
  // The seed restarts at 1 for each day, so a failing round can be repeated exactly. The product
  // stays below 2^53, which keeps the arithmetic exact.
  const random = (limit: number) => (seed = (seed * 48271) % 2147483647) % limit
  const QUARTER = 15 * MINUTE
  const { start: midnight, end: nextMidnight } = range('00:00', '24:00', day)
  const grid = Array.from({ length: (nextMidnight - midnight) / QUARTER }, (_, index) => midnight + index * QUARTER)

  for (let round = 0; round < 50; round++) {
    const starts = Array.from({ length: random(6) }, () => grid[random(grid.length)]!)
    // Bookings last from 15 minutes to three hours. They may overlap each other or run past
    // midnight.
    const events = starts.map(start => ({ start, end: start + (1 + random(12)) * QUARTER }) as RoomEvent)
    // The end of a booking is exclusive: a new one may start at the moment the previous one ends.
    const free = grid.filter(time => events.every(({ start, end }) => time < start || time >= end))
    // There is always a free time: five bookings of twelve quarters block at most 60 of the day's
    // 92 or more.
    const start = free[random(free.length)]!
    // Keeps the unbroken run of free quarters after `start`. From 09:00 with 10:00 to 10:30 taken,
    // 10:30 has index 4 and is compared with 10:00, so it and all later times drop out.
    const stretch = free.filter(time => time >= start).filter((time, index) => time === start + index * QUARTER)

    // Lies before the tested day, so none of its times are removed as past.
    const now = midnight - QUARTER
    const schedule = scheduleWith({ now, events, building: { ...building, dayStart: '', dayEnd: '' } })
    const times = resolveTimes(schedule, { day, start })
    expect(times.startTimes).toEqual(free)
    // Each free quarter allows an end 15 minutes later. Only the end at midnight is moved back by
    // one millisecond.
    expect(times.endTimes).toEqual(stretch.map(time => Math.min(time + QUARTER, nextMidnight - 1)))
    expect(toDayText(times.end!, tz)).toBe(day)
  }
})

const fullTomorrow = [booked('08:00', '18:00', TOMORROW)]

test.each<[string, Partial<RoomSchedule>, string, string[]]>([
  ['a full day', { events: fullTomorrow }, '2026-12-27', ['2026-12-26', TOMORROW]],
  ['a full day while a booking is changed', { events: fullTomorrow, booking: running }, '2026-12-27', ['2026-12-26']],
  ['a short lead time', { leadTime: 90 }, TODAY, []],
  ['a lead time of three days', { leadTime: 4320 }, '2026-12-23', []],
])('limits the date picker for %s', (_, changes, end, disabledDates) => {
  // The lead time is rounded up to whole days: 90 minutes leave only today, and 4320 minutes are
  // three days, up to December 23. Fully booked days are left selectable while a booking is being
  // changed.
  expect(getDateRangeLimits(scheduleWith(changes))).toEqual({ start: TODAY, end, disabledDates })
})

test('prefills the times from the URL only if their day is selectable', () => {
  const window = range('14:00', '15:00', TOMORROW)
  // A partial match, because the choice also carries the times as `hours`.
  expect(prefillFromAddress(scheduleWith(), window)).toMatchObject({ day: TOMORROW, ...window })
  expect(prefillFromAddress(scheduleWith({ events: fullTomorrow }), window)).toEqual({})
  // December 28 is one day past the last selectable day.
  expect(prefillFromAddress(scheduleWith(), range('14:00', '15:00', '2026-12-28'))).toEqual({})
})

// The optional last value is when today's booking begins. From 10:00 it leaves nothing free today.
// From 13:00 the room is still free this morning, but not at the chosen 14:00, so tomorrow is
// still preferred.
test.each<[string, string, TimeRange, number, string?]>([
  ['15:00', 'two days', { start: at('14:00', TOMORROW), end: at('15:00', '2026-12-23') }, at('15:00', TOMORROW)],
  ['midnight', 'one day', range('14:00', '24:00', TOMORROW), at('24:00', TOMORROW) - 1],
  ['midnight', 'two days', { start: at('14:00', TOMORROW), end: at('24:00', '2026-12-23') }, at('24:00', TOMORROW) - 1],
  ['15:00', 'two days', { start: at('14:00'), end: at('15:00', TOMORROW) }, at('15:00', TOMORROW)],
  ['15:00', 'two days', { start: at('14:00'), end: at('15:00', TOMORROW) }, at('15:00', TOMORROW), '13:00'],
])("prefills the first free day of the search's time filter, until %s on %s", (_time, _days, window, end, from) => {
  const schedule = scheduleWith({ ...allDay, events: [booked(from ?? '10:00', '24:00')] })
  expect(prefillFromSubfilters(schedule, window)).toMatchObject({ day: TOMORROW, start: at('14:00', TOMORROW), end })
})

test.each([
  ['the first free times', at('18:00', TOMORROW), '09:00-09:30'],
  ['the first free start and the chosen end', at('12:00', TOMORROW), '09:00-12:00'],
])('prefills %s of a later day if only the search set the start', (_, end, expected) => {
  // Today has no free start after 10:07, and tomorrow's first one is 09:00.
  const changes = { events: [booked('10:00', '18:00'), booked('08:00', '09:00', TOMORROW)] }
  // The extra 20 seconds are cut off before the start is compared with "now". Otherwise 10:07:20
  // would count as chosen by the user. An end at 18:00 equals closing time and is treated as a
  // default too, while 12:00 is kept.
  const prefilled = prefillFromSubfilters(scheduleWith(changes), { start: at('10:07') + 20_000, end })
  expect(summarize(changes, pickTimes(scheduleWith(changes), prefilled))).toMatch(new RegExp(`^${expected} `))
})

test('prefills nothing if the time filter is empty', () => {
  expect(prefillFromSubfilters(scheduleWith(), {})).toEqual({})
})

// An amount of zero is left out along with its unit, and the remaining space is trimmed. There is
// no unit above hours, so two days read "48 hrs".
test.each([
  [45, '45 mins'],
  [60, '60 mins'],
  [61, '1 hr 1 min'],
  [2880, '48 hrs'],
])('writes %i minutes as %s', (minutes, text) => expect(minsAndHrs(minutes)).toBe(text))

/*
 * Checks the path from a chosen day to search times: listing start and end options, resolving the
 * user's choice against them, moving a time to another day, and converting the result to
 * subfilters in seconds. The cases share a Berlin building open from 08:00 to 18:00, and vary its
 * grid by spreading changes over `rooms` or `desks`.
 */
import { expect, test } from 'vitest'
import {
  getEndOptions,
  getStartOptions,
  moveToDay,
  NO_DAYS,
  NO_TIMES,
  resolveEnd,
  resolveStart,
  toTimeSubfilters,
  type TimeGrid,
} from './filter-times'

const [TODAY, TOMORROW, LATER] = ['2026-12-21', '2026-12-22', '2026-12-24']
/**
 * The offset is fixed at Berlin's winter time, so it suits the December days but not a summer
 * date.
 */
const at = (time: string, day = TOMORROW) => Date.parse(`${day}T${time}+01:00`)
const rooms: TimeGrid = {
  kind: 'rooms',
  hours: { start: '08:00', end: '18:00' },
  now: at('10:07', TODAY),
  timeZone: 'Europe/Berlin',
}
const desks: TimeGrid = { ...rooms, kind: 'desks' }
const oneDay = (start: string) => ({ start, end: null })

/** The first two options and the last one, as wall-clock times. */
function outline(options: number[], { timeZone }: TimeGrid) {
  const clock = new Intl.DateTimeFormat('en-GB', { timeStyle: 'short', timeZone })
  // The second slice keeps a list of one or two options from showing its last one twice.
  return [...options.slice(0, 2), ...options.slice(2).slice(-1)].map(time => clock.format(time)).join(' ')
}

// Desk times step by whole hours of absolute time, so in Kolkata, at +05:30, they fall on the
// local half hour: after opening at 08:00 comes 08:30, and 17:30 is the last before closing.
test.each<[string, string | null, TimeGrid, string]>([
  ['no day', null, rooms, ''],
  ['rooms today', TODAY, rooms, '10:07 10:15 18:00'],
  ['desks on a later day', TOMORROW, desks, '08:00 09:00 18:00'],
  ['today after closing time', TODAY, { ...desks, now: at('18:01', TODAY) }, ''],
  ['a zone with a half-hour offset', TOMORROW, { ...desks, timeZone: 'Asia/Kolkata' }, '08:00 08:30 17:30'],
  ['the day of a clock change', '2027-03-28', desks, '08:00 09:00 18:00'],
  ['a building without hours', TOMORROW, { ...desks, hours: { start: '', end: '' } }, '00:00 01:00 23:00'],
])('lists the start times for %s', (_case, day, grid, expected) => {
  expect(outline(getStartOptions(day, grid), grid)).toBe(expected)
})

// One step is added to the start and the sum rounded down: 10:07 plus 15 minutes is 10:22, which
// gives 10:15. For desks, 18:00 plus an hour is past closing, so nothing is left.
test.each<[string, Parameters<typeof getEndOptions>, string]>([
  ['a start between grid times', [oneDay(TODAY), at('10:07', TODAY), rooms], '10:15 10:30 18:00'],
  ['no start', [oneDay(TOMORROW), null, rooms], '08:15 08:30 18:00'],
  ['a start at closing time', [oneDay(TOMORROW), at('18:00'), desks], ''],
  ['several days', [{ start: TOMORROW, end: LATER }, at('16:00'), desks], '08:00 09:00 18:00'],
  [
    'a closing time between grid times',
    [oneDay(TOMORROW), at('15:00'), { ...desks, hours: { start: '08:00', end: '17:30' } }],
    '16:00 17:00 17:30',
  ],
])('lists the end times for %s', (_case, args, expected) => {
  expect(outline(getEndOptions(...args), args[2])).toBe(expected)
})

// A choice that is not offered affects the two ends differently: the start falls back to the first
// option, while the end becomes null.
test.each([
  ['nothing chosen', undefined, rooms, at('09:00'), at('11:00')],
  ['an offered time', at('10:00'), rooms, at('10:00'), at('10:00')],
  ['a time that is no longer offered', at('08:00'), rooms, at('09:00'), null],
  ['"Anytime" for rooms', null, rooms, null, null],
  ['"Anytime" left over for desks', null, desks, at('09:00'), at('11:00')],
])('%s resolves to a valid start and end', (_case, choice, grid, start, end) => {
  const options = [at('09:00'), at('10:00'), at('11:00')]
  expect([resolveStart(choice, options, TOMORROW, grid), resolveEnd(choice, options, grid)]).toEqual([start, end])
})

// With closing time as the sole option there is no default start, so an unavailable 09:00 also
// resolves to null.
test('the closing time is a start only if the user chose it', () => {
  const closing = at('18:00')
  const resolve = (choice?: number) => resolveStart(choice, [closing], TOMORROW, rooms)
  expect([resolve(), resolve(at('09:00')), resolve(closing)]).toEqual([null, null, closing])
})

// Closing at midnight lies 24 hours after the start of its day, and that distance must survive the
// move; the clock reading alone would put it a day early.
test.each([
  ['opening', at('00:00'), at('00:00', LATER)],
  ['closing', at('00:00', '2026-12-23'), at('00:00', '2026-12-25')],
])('in a building open around the clock, the %s time stays so on another day', (_what, time, expected) => {
  expect(moveToDay(time, TOMORROW, LATER, rooms)).toBe(expected)
})

// Rooms run to the last second of the day, but not from before now. Desks stop a minute before
// closing, hence 17:59.
test.each([
  ['rooms today', TODAY, rooms, at('10:07', TODAY), at('23:59:59', TODAY), true],
  ['rooms on a later day', TOMORROW, rooms, at('00:00'), at('23:59:59'), true],
  ['desks on a later day', TOMORROW, desks, at('08:00'), at('17:59'), false],
])('without times, %s are searched for the whole day', (_case, day, grid, start, end, isAnytime) => {
  const times = { start: null, end: null }
  expect(toTimeSubfilters(oneDay(day), times, grid)).toEqual({
    startTime: start / 1000,
    endTime: end / 1000,
    startTimeAnytime: isAnytime,
    endTimeAnytime: isAnytime,
  })
  expect(toTimeSubfilters(NO_DAYS, times, grid)).toEqual(NO_TIMES)
})

// Midnight already belongs to the 23rd, so the start is capped at 23:59 on the 22nd.
test('closing time at midnight, chosen as the start, stays on the chosen day', () => {
  const times = { start: at('00:00', '2026-12-23'), end: null }
  expect(toTimeSubfilters(oneDay(TOMORROW), times, rooms).startTime).toBe(at('23:59') / 1000)
})

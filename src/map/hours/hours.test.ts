/*
 * Checks the opening hours and the quarter-hour lists for a building in Berlin. Expected times are
 * built from a wall-clock time plus an explicit UTC offset, so they do not depend on the time zone
 * of the machine that runs the tests.
 */
import { expect, test } from 'vitest'
import { getEndOptions, getOpeningHours, getStartOptions } from './hours'

const at = (time: string, day = '2026-12-21', offset = '+01:00') => Date.parse(`${day}T${time}:00${offset}`)
const range = (start: string, end: string) => ({ start: at(start), end: at(end) })
const rules = (dayStart: string, dayEnd: string, deskReservationStart: string, deskReservationEnd: string) => ({
  tz: 'Europe/Berlin',
  dayStart,
  dayEnd,
  deskReservationStart,
  deskReservationEnd,
})

// In the first case the start comes from `dayStart` and the end from `deskReservationEnd`. Without
// hours, the end is capped at 23:59.
test.each([
  ['both hours are set', rules('08:00:00', '17:00:00', '09:00:00', '18:30:00'), range('08:00', '18:30')],
  ['only the desks have hours', rules('', '', '09:00:00', '18:00:00'), range('09:00', '18:00')],
  ['no hours are set', rules('', '', '', ''), range('00:00', '23:59')],
])('finds the opening hours when %s', (_condition, building, expected) => {
  expect(getOpeningHours('2026-12-21', building)).toEqual(expected)
})

test('opening hours are wall-clock times on the day of a clock change', () => {
  // Berlin's clocks skip from 02:00 to 03:00 on this day, so adding eight hours to midnight would
  // wrongly give 09:00.
  const { start } = getOpeningHours('2026-03-29', rules('08:00:00', '18:00:00', '', ''))
  expect(start).toBe(at('08:00', '2026-03-29', '+02:00'))
})

// An odd minute appears only at its own side: 17:07 opens the starts, 17:50 closes the ends. A
// start after the end gives two empty lists.
test.each([
  ['17:07', '17:50', ['17:07', '17:15', '17:30', '17:45'], ['17:15', '17:30', '17:45', '17:50']],
  ['17:30', '18:00', ['17:30', '17:45', '18:00'], ['17:30', '17:45', '18:00']],
  ['18:07', '18:00', [], []],
])('lists the start and end times from %s to %s', (start, end, starts, ends) => {
  expect(getStartOptions(range(start, end))).toEqual(starts.map(time => at(time)))
  expect(getEndOptions(range(start, end))).toEqual(ends.map(time => at(time)))
})

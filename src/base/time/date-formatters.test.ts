/*
 * Pins the text that the formatters produce for several languages and time zones. Expected values
 * depend on the runtime's locale data.
 */
import { expect, test, vi } from 'vitest'
import { createDateFormatters, weekdayNamesShort } from './date-formatters'

/**
 * Five minutes past midnight in UTC is still 19:05 on 20 December in New York, so a wrong time
 * zone shows up in the date too.
 */
const midnight = Date.parse('2026-12-21T00:05Z')
const hour = 3_600_000

test('weekdayNamesShort starts on Monday, also where the week starts on Sunday', () => {
  expect(weekdayNamesShort(createDateFormatters('en-US')).join(' ')).toBe('Mon Tue Wed Thu Fri Sat Sun')
})

test('hourString drops leading zeros but keeps the 0 of midnight', () => {
  const cases: [language: string, midnight: string, nine: string, stripped: string, short: string][] = [
    ['en-US', '12 AM', '9 AM', '9', '9 a'],
    ['de', '0 Uhr', '9 Uhr', '9 Uhr', '9 Uhr'],
    ['es', '0', '9', '9', '9'],
    ['it', '0', '9', '9', '9'],
    ['ja', '0時', '9時', '9時', '9時'],
  ]
  for (const [language, ...texts] of cases) {
    const { hourString } = createDateFormatters(language)
    const nine = midnight + 9 * hour
    const shown = [
      hourString(midnight, false, false, 'UTC'),
      hourString(nine, false, false, 'UTC'),
      hourString(nine, true, true, 'UTC'),
      hourString(nine, false, true, 'UTC'),
    ]
    expect(
      shown.map(text => text.replace(/\s/g, ' ')),
      language,
    ).toEqual(texts)
  }
})

test('formats in the device’s time zone unless another is given', () => {
  vi.stubEnv('TZ', 'America/New_York')
  const { fullDate, timeString } = createDateFormatters('de')
  expect(fullDate(midnight)).toBe('20. Dezember 2026')
  expect(fullDate(midnight, 'Europe/Berlin', { month: 'short' })).toBe('21. Dez. 2026')
  expect([timeString(midnight), timeString(midnight, 'America/Los_Angeles')]).toEqual(['19:05', '16:05'])
  // `Intl.DateTimeFormat` throws a RangeError for NaN, so `format` returns early.
  expect(timeString(NaN)).toBe('')
})

/*
 * Checks that the suffix follows the day's number, including 12th, and that padding lengthens only
 * one-digit days.
 */
import { expect, test } from 'vitest'
import { formatOrdinalDate } from './ordinal-date'

test.each([
  [1, 1, 'Mar 1st, 2020'],
  [3, 2, 'Mar 03rd, 2020'],
  [12, 1, 'Mar 12th, 2020'],
  [22, 2, 'Mar 22nd, 2020'],
])('writes day %i with at least %i digits as %s', (day, digits, text) => {
  expect(formatOrdinalDate(new Date(2020, 2, day).getTime(), digits)).toBe(text)
})

/*
 * Formats three openings against a fixed morning in Tokyo and compares the texts.
 */
import { expect, test } from 'vitest'
import { toInstant } from '../../../base/time/zoned-time'
import { formatCheckInOpening } from './check-in-opening'

const tz = 'Asia/Tokyo'

test.each([
  ['2026-01-15T08:15', 'Jan 15 - 8:15 AM'],
  ['2026-01-15T23:00', 'Jan 15 - 11:00 PM'],
  ['2026-01-14T23:00', '11:00 PM'],
])('formats an opening at %s as %s, omitting the date if it is today in the building', (opening, expected) => {
  const text = formatCheckInOpening(toInstant(opening, tz), toInstant('2026-01-14T07:00', tz), tz)
  // `\s` also matches no-break spaces, so the expected texts can use plain ones.
  expect(text.replace(/\s/g, ' ')).toBe(expected)
})

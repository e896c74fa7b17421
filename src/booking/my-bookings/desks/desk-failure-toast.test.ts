/*
 * Checks that `describeLost` groups days by place and shortens its text to the toast limit by
 * counting the days it leaves out.
 */
import { expect, test } from 'vitest'
import { toastLimits } from '../../../kit/toasts/toast-service'
import { describeLost } from './desk-failure-toast'

const lose = (place: string, days: number) =>
  Array.from({ length: days }, (_, index) => ({ place, day: `Jan ${index + 10}` }))

// Days start at Jan 10, so a text for 20 days that ends at Jan 22 names 13 and counts 7.
test.each([
  ['names two desks with their days', [...lose('D1', 2), ...lose('D2', 1)], /: D1 \(Jan 10, Jan 11\), D2 \(Jan 10\)$/],
  ['names nine days of a desk', lose('3.242', 9), /Jan 18\)$/],
  ['counts the days that do not fit', lose('3.242', 20), /Jan 22\) and 7 more$/],
  ['leaves room for escaped characters', lose('R&D <12>', 13), /Jan 20\) and 2 more$/],
])('%s', (_, bookings, expected) => {
  const text = describeLost(bookings)!
  expect(text).toMatch(expected)
  expect(text.length).toBeLessThanOrEqual(toastLimits.description)
})

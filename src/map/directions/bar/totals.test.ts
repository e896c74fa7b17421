/*
 * Checks both sides of each unit switch (999 and 1000 metres, 60 and 61 seconds), the rounding at
 * halves, and a missing distance.
 */
import { expect, test } from 'vitest'
import { formatTotals } from './totals'

test.each([
  [999, 60, { distance: '999 meters', time: '60 seconds' }],
  [1000, 61, { distance: '1 kilometers', time: '1 minutes' }],
  [1049, 89, { distance: '1 kilometers', time: '1 minutes' }],
  [1050, 90, { distance: '1.1 kilometers', time: '2 minutes' }],
  [null, 90, undefined],
])('formats %s metres and %s seconds', (metres, seconds, expected) => {
  expect(formatTotals(metres, seconds)).toEqual(expected)
})

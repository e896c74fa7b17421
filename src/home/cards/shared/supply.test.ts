/*
 * Checks both sides of each limit: 5 of 20 is exactly 25 percent and stays in the lowest band,
 * while 6 of 20 is 30 percent.
 */
import { expect, test } from 'vitest'
import { supplyOfFree, supplyOfTaken } from './supply'

test.each([
  [0, 10, 'few', 'plenty'],
  [5, 20, 'few', 'plenty'],
  [6, 20, 'some', 'some'],
  [15, 20, 'some', 'some'],
  [16, 20, 'plenty', 'few'],
  [20, 20, 'plenty', 'few'],
  [21, 20, undefined, undefined],
  [0, 0, undefined, undefined],
  [3, NaN, undefined, undefined],
])('%d of %d gives the level %s as a free count and %s as a taken count', (part, total, free, taken) => {
  expect([supplyOfFree(part, total), supplyOfTaken(part, total)]).toEqual([free, taken])
})

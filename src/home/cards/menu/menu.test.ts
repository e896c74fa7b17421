/*
 * Tests the pure functions behind the menu card: the choice of a date, the date and price formats,
 * and the points of the activity chart. Prices go through `readRestaurants` first, so those rows
 * cover parsing and formatting together.
 */
import { expect, test } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import {
  chooseDate,
  createMenuFormatters,
  formatPrice,
  generateGraphConfig,
  readRestaurants,
  sortedDates,
} from './menu'

/**
 * Sorted to the 20th, 21st and 23rd. Each date keeps its original notation, so the 21st is still
 * expected with its time part.
 */
const dates = sortedDates(['2026-12-23', '2026-12-20', '2026-12-21T00:00:00'].map(date => ({ date })))

// On the 22nd, which has no menu, the next date wins. On the 24th all dates are past, so the
// earliest is shown. A selected date without a menu, such as the 19th, is ignored.
test.each([
  [undefined, '2026-12-21', '2026-12-21T00:00:00'],
  [undefined, '2026-12-22', '2026-12-23'],
  [undefined, '2026-12-24', '2026-12-20'],
  ['2026-12-20', '2026-12-21', '2026-12-20'],
  ['2026-12-19', '2026-12-23', '2026-12-23'],
])('with %s selected on %s, the menu of %s is shown', (selected, today, expected) => {
  expect(chooseDate(dates, selected, today)).toBe(expected)
})

// A date that cannot be read is shown unchanged.
test.each([
  ['en-US', '2026-12-07', '12/07 Monday'],
  ['de-DE', '2026-12-07', '07.12 Montag'],
  ['fr-FR', '2026-12-07', '07/12 lundi'],
  ['en-US', 'next week', 'next week'],
])('in %s, the date %s reads "%s"', (locale, date, expected) => {
  expect(createMenuFormatters(locale).menuDate(date)).toBe(expected)
})

// Text that is not entirely a number gives no price, and neither does 0.
test.each([
  [7.5, '€7.50'],
  ['12.9', '€12.90'],
  ['12,90', ''],
  ['9 EUR', ''],
  [' ', ''],
  [0, ''],
  [undefined, ''],
])('the price %j reads "%s"', (priceInternal, expected) => {
  const content = { restaurants: [{ menus: [{ dishes: [{ priceInternal }] }] }] }
  const [restaurant] = readRestaurants({ content } as unknown as HomeCard)
  expect(formatPrice(restaurant!.menus[0]!.dishes[0]!.priceInternal, '€')).toBe(expected)
})

test('the chart covers the hours 6 to 17, scaled to the busiest of them', () => {
  // The first value belongs to 1:00, so here each value equals its hour. The largest one shown is
  // 17, not 24, because later hours are cut off before scaling.
  const points = generateGraphConfig(
    Array.from({ length: 24 }, (_, index) => index + 1),
    14,
  )
  expect(points.map(({ hour, share }) => [hour, share])).toEqual(
    Array.from({ length: 12 }, (_, index) => [6 + index, (6 + index) / 17]),
  )
  expect(points.filter(point => point.isActive).map(({ hour }) => hour)).toEqual([14])
})

// Five values end before 6:00, so no bar is left. In the second row the nines lie before 6:00 too,
// and the remaining 0 and NaN both give 0 instead of a division by zero.
test.each([
  [[1, 2, 3, 4, 5], []],
  [
    [9, 9, 9, 9, 9, 0, NaN],
    [0, 0],
  ],
])('the trend %j has the bars %j', (trend, shares) => {
  expect(generateGraphConfig(trend, 0).map(({ share }) => share)).toEqual(shares)
})

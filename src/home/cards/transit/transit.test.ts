/*
 * Checks the wording of departure times around the hour limits, and which stations are offered
 * when content is incomplete.
 */
import { expect, test } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import { formatDeparture, readTransit } from './transit'

test.each([
  [0, 'Leaving'],
  [-3, '-3 mins'],
  [59, '59 mins'],
  [60, '1 hour 0 mins'],
  [119, '1 hour 59 mins'],
  [125, '2 hours 5 mins'],
  [NaN, ''],
])('a departure in %d minutes reads "%s"', (minutes, text) => {
  expect(formatDeparture(minutes)).toBe(text)
})

// The id 0 is a real station and stays. The default station comes first and is not repeated, and
// without an id it is left out.
test.each([
  [{ defaultStation: { id: 2 }, stations: [{ id: 0 }, { id: 2 }, null, { id: 3 }] }, [2, 0, 3]],
  [{ defaultStation: { id: null, name: 'Central' }, stations: [{ id: 'a' }] }, ['a']],
  [{ defaultStation: null, stations: null }, []],
  [null, []],
])('the content %j offers the stations %j', (content, ids) => {
  expect(readTransit({ content } as HomeCard).stationOptions.map(({ val }) => val)).toEqual(ids)
})

/*
 * Checks which stored subfilters survive a change of filter and how many of them the badge counts.
 * One set of left-over choices runs through every filter, and a second test covers the fallback
 * for the floor.
 */
import { expect, test } from 'vitest'
import type { SearchFilter } from '../../data/search/search-params'
import type { Subfilters } from '../../data/search/search-store'
import { countSubfilters, getActiveSubfilters } from './subfilters'

/**
 * `city` and `startTimeAnytime` are left out on purpose of the rows below: the city becomes 'All',
 * and the start time counts.
 */
const leftOver: Subfilters = {
  floorSelected: '',
  capacity: { min: 3, max: 4 },
  neighborhood: 'n1',
  country: 'Germany',
  startTime: 1000,
  endTime: 2000,
  endTimeAnytime: true,
  onlyUsersWithReservations: false,
  onlyEhsResponders: false,
  onlyFirstAidAssistants: false,
}

// For rooms, the floor, neighborhood, capacity, day and start time make 5; the end time is skipped
// because `endTimeAnytime` is true. For buildings, the city is listed as 'All' but not counted,
// which leaves 1.
test.each<[SearchFilter | '', boolean, string, number]>([
  ['rooms', false, 'floorSelected neighborhood capacity startTime endTime endTimeAnytime', 5],
  ['desks', false, 'floorSelected neighborhood startTime endTime endTimeAnytime', 4],
  ['neighborhoods', false, 'floorSelected', 1],
  ['buildings', false, 'country city', 1],
  ['buildings', true, '', 0],
  ['coworkers', false, '', 0],
  ['amenities', false, '', 0],
  ['', false, '', 0],
])('the filter "%s" (on premises: %s) applies and counts only what it offers', (filter, onPremSearch, names, count) => {
  const active = getActiveSubfilters(leftOver, { filter, onPremSearch, floorId: 'f3' })
  // Drops falsy values, so the coworker switches, all false here, leave an empty string.
  const set = Object.entries(active).flatMap(([name, value]) => (value ? name : []))
  expect([set.join(' '), countSubfilters(active)]).toEqual([names, count])
})

test('the displayed floor applies until another is chosen', () => {
  const floorFor = (floorSelected: string) =>
    getActiveSubfilters({ ...leftOver, floorSelected }, { filter: 'rooms', onPremSearch: true, floorId: 'f3' })
      .floorSelected
  expect(['', 'f5', 'All'].map(floorFor)).toEqual(['f3', 'f5', 'All'])
})

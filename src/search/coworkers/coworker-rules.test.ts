/*
 * Checks which bookings survive the subfilters and how coworkers are sorted. Times are small plain
 * numbers measured against a fixed `NOW`, so the results do not depend on the clock.
 */
import { expect, test } from 'vitest'
import type { SearchHitRecord } from '../../data/search/search-back-end'
import type { ActiveSubfilters } from '../filters/subfilters'
import { compareCoworkers, trimCoworkers } from './coworker-rules'

const NOW = 100
/**
 * A booking lasts 50, so one starting at 80 is still running at 100, while one starting at 50 ends
 * exactly then and counts as over.
 */
const booking = (id: string, start: number, floorId: string, neighborhoodId?: string) => ({
  id,
  start,
  end: start + 50,
  desk: { floorId, neighborhoodId },
})
const person = (id: string, members: object = {}) => ({ id, hitType: 'user', ...members }) as SearchHitRecord

// "ben: " is a coworker kept without bookings, which happens only while
// `onlyUsersWithReservations` is off.
test.each<[ActiveSubfilters, string[]]>([
  [{}, ['ann: running later', 'ben: ']],
  [{ onlyUsersWithReservations: true, floorSelected: 'All' }, ['ann: running later']],
  [{ onlyUsersWithReservations: true, floorSelected: 'f5' }, ['ann: later']],
  [{ onlyUsersWithReservations: true, neighborhood: 'n1' }, ['ann: running']],
  [{ onlyUsersWithReservations: true, bookedDesksStartTime: 200, bookedDesksEndTime: 300 }, ['ann: later']],
  [{ onlyUsersWithReservations: true, floorSelected: 'f9' }, []],
])('the subfilters %j keep the bookings %j', (subfilters, expected) => {
  // The null entry and the later booking placed first make the trimming both skip gaps and sort.
  const people = [
    person('ann', { bookedDesks: [booking('later', 300, 'f5'), null, booking('running', 80, 'f3', 'n1')] }),
    person('ben', { bookedDesks: [booking('ended', 50, 'f3')] }),
  ]
  const trimmed = trimCoworkers(people, subfilters, NOW)
  expect(trimmed.map(({ id, bookedDesks }) => `${id}: ${bookedDesks.map(each => each.id).join(' ')}`)).toEqual(expected)
})

test('coworkers are ordered by bookings, then sharing, then first and last name', () => {
  const bookedDesks = [booking('b', 300, 'f3')]
  // The ranks are 4, 3, 2, 2, 2 and 1. "Émile" precedes "Fay" only with locale-aware comparison.
  const ordered = [
    person('1', { firstName: 'Zoe', bookedDesks }),
    person('2', { firstName: 'Yan', bookedDesks, workspaceShared: false }),
    person('3', { firstName: 'Émile', lastName: 'Abt' }),
    person('4', { firstName: 'Émile', lastName: 'Roth' }),
    person('5', { firstName: 'Fay' }),
    person('6', { firstName: 'Al', workspaceShared: false }),
  ]
  // Sorting is stable, so starting from the reverse order exposes a comparison that wrongly yields
  // 0.
  expect([...ordered].reverse().sort(compareCoworkers)).toEqual(ordered)
})

/*
 * Pins down the exact filter text that is sent to the index, including the order of the clauses,
 * the quoting and the blanks. The expected strings are compared whole, so reordering clauses in
 * `getSearchStringLC` fails here even if the meaning is the same. The availability tests use
 * Berlin, one hour ahead of UTC in December, to show that days are split at the building's
 * midnight.
 */
import { expect, test } from 'vitest'
import type { SearchRequest } from '../search-back-end'
import { fetchFreeHours } from './free-hours'
import { getLastVisitCutoff, getSearchString, getSearchStringLC, type Searcher } from './filter-text'

const NOON = Date.parse('2026-12-21T12:00Z')
const seconds = (time: string) => Date.parse(`2026-12-${time}:00Z`) / 1000
/**
 * NOON minus 180 days. It already falls on a ten-minute step, so rounding leaves it as it is.
 */
const recently = Date.parse('2026-06-24T12:00Z')
const building = { id: 'b1', isCampus: false, campusBuildingId: 'c1', searchCoworkersInEntireCampus: true }
/**
 * b1 and b2 share campus c1 and campus-wide search is on, so a coworker search has to cover b1, b2
 * and c1.
 */
const searcher: Searcher = {
  now: NOON,
  building,
  lastBuildingId: 'b1',
  organizationId: 'o1',
  knownBuildings: [building, { id: 'b2', isCampus: false, campusBuildingId: 'c1' }],
}
const sitsIn = (id: string) => `lastBuilding:"${id}" OR myDeskBuilding:"${id}" OR bookedDesks.desk.buildingId:"${id}"`
const onCampus = `organization:"o1" AND lastVisit > ${recently} AND workspaceShared=1 AND (${['b1', 'b2', 'c1'].map(sitsIn).join(' OR ')})`

// The rows also cover values that must leave no clause: an empty category, and "All" as
// neighborhood or city. In the coworker row with reservations, the booking clause goes between the
// shared-workspace and building clauses, hence the `replace`.
test.each<[panel: string, request: Partial<SearchRequest>, text: string]>([
  ['', {}, 'NOT isParent=0 AND NOT searchGroup:"User"'],
  [
    'rooms',
    {
      refinedFilters: { searchGroup: 'Room', category: '', floor: 'f1' },
      subfilters: { capacity: { min: 4 }, neighborhood: 'All' },
    },
    'searchGroup:"Room" AND floor:"f1" AND NOT isParent=0 AND capacity>=4',
  ],
  [
    'buildings',
    { directionsView: true, otherEnd: { building: 'b9' }, subfilters: { country: 'France', city: 'All' } },
    'directionsEnabled=1 AND id:"b9" AND NOT isParent=0 AND country:"France"',
  ],
  [
    'coworkers',
    { directionsView: true, otherEnd: { building: 'b1', campusBuilding: 'c1' } },
    `(myDesk.directionsEnabled=1 OR bookedDesks.desk.directionsEnabled=1) AND (bookedDesks.desk.campusBuilding:"c1" OR myDesk.campusBuilding:"c1") AND NOT isParent=0 AND ${onCampus}`,
  ],
  [
    'coworkers',
    { subfilters: { onlyUsersWithReservations: true, floorSelected: 'f1', neighborhood: 'n1' } },
    `NOT isParent=0 AND ${onCampus.replace('=1 AND (', '=1 AND bookedDesks.start >= 0 AND (')} AND bookedDesks.desk.floorId:"f1" AND bookedDesks.desk.neighborhoodId:"n1"`,
  ],
  [
    'amenities',
    { refinedFilters: { category: '5" \\ screens' } },
    'category:"5\\" \\\\ screens" AND NOT isParent=0 AND (campusBuilding:"c1" OR building:"b1")',
  ],
])('builds the filter string for panel "%s" and request %j: %s', (panel, request, text) => {
  expect(getSearchStringLC({ filter: panel, subfilters: {}, ...request }, panel, [], searcher)).toBe(text)
})

/**
 * Times are given in UTC as day and time, so "21T23:30" is half past midnight on the 22nd in
 * Berlin.
 */
const freeHours = (start: string, end: string, more = {}) =>
  fetchFreeHours({ startTime: seconds(start), endTime: seconds(end), ...more }, 'Europe/Berlin')

// Midnight in the building is 23:00 in UTC.
test.each([
  ['a night hour', [['21T23:30', '22T01:00']], '>='],
  [
    'several days',
    [
      ['21T08:00', '21T16:00'],
      ['22T08:00', '22T16:00'],
    ],
    ' >=',
  ],
  ['a whole day', [['21T23:00', '22T23:00']], '>='],
  [
    'two whole days',
    [
      ['21T23:00', '22T23:00'],
      ['22T23:00', '23T23:00'],
    ],
    ' >=',
  ],
] as const)('%s is searched as the hours %j in the time zone of the building', (_case, days, atLeast) => {
  // Only the first start and the last end are passed in; the days between must come out of the
  // split. For "several days", 08:00 on the 21st to 16:00 on the 22nd has to give two windows of
  // 08:00 to 16:00.
  const { hours, clauses } = freeHours(days[0][0], days.at(-1)![1])
  expect(hours).toEqual(days.map(([start, end]) => ({ start: seconds(start), end: seconds(end) })))
  const clause = ({ start, end }: (typeof hours)[number]) =>
    `availabilityRangeStart<=${start} OR availabilityRangeEnd${atLeast}${end - 900}`
  // The end is compared 900 seconds early, because the index holds the start of the last free
  // quarter hour: for a window ending at 16:00 the clause asks for 15:45.
  expect(clauses).toEqual([`(${hours.map(clause).join(' OR ')})`])
})

// In Berlin this runs from 16:00 to 09:00 the next day. The closing time is earlier than the
// opening time, so the second day adds no window, yet the range still crosses midnight and keeps
// the blank before ">=".
test('several days that have only one window between them keep the clause for several days', () => {
  expect(freeHours('21T15:00', '22T08:00').clauses[0]).toContain(' >=')
})

test('without times, places that are free at any time of the days are searched', () => {
  const [start, end] = [seconds('21T08:00'), seconds('21T23:00')]
  // The bounds look swapped but test for overlap: a range must begin by the end of the period and
  // last until its start.
  expect(freeHours('21T08:00', '21T23:00', { startTimeAnytime: true, endTimeAnytime: true })).toEqual({
    clauses: [`availabilityRangeStart<=${end}`, `availabilityRangeEnd>=${start}`],
    hours: [],
  })
})

test('builds a filter string from pairs, and rounds the last-visit cutoff up to ten minutes', () => {
  expect(getSearchString({ building: 'b1', floor: '', objectID: ['a', 'b'] }, { hasBooking: 1 })).toBe(
    'building:"b1" AND objectID:a OR objectID:b AND hasBooking=1',
  )
  expect(getLastVisitCutoff(NOON - 1)).toBe(recently)
  // One millisecond past the step moves the cutoff a full ten minutes on, while one millisecond
  // before it still rounds up to the step.
  expect(getLastVisitCutoff(NOON + 1)).toBe(recently + 600_000)
})

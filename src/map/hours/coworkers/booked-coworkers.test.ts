/*
 * Runs `findBookedCoworkers` for one coworker on floor `f3` between 9 and 10, with different
 * bookings.
 */
import { expect, test } from 'vitest'
import type { HitDesk } from '../../../base/records/search'
import { findBookedCoworkers } from './booked-coworkers'

const booking = (floorId: string, start: number, end: number) => ({ id: 'r', start, end, desk: { floorId } as HitDesk })

// The last column holds the expected `bookingCount` of each listed coworker, so an empty array
// means not listed. A booking from 10 to 11 fails because its start must be below the end, 10.
test.each([
  ['covers the hours', [booking('f3', 8, 12)], [1]],
  ['starts when the hours end', [booking('f3', 10, 11)], []],
  ['ends when the hours start', [booking('f3', 8, 9)], []],
  ['is on another floor', [booking('f4', 8, 12)], []],
  ['is one of two, the other on another floor', [booking('f4', 8, 12), booking('f3', 8, 12)], [2]],
  ['is one of two, the other on another day', [booking('f3', 32, 36), booking('f3', 8, 12)], [1]],
])('lists only coworkers booked on the floor in the hours, if a booking %s', (_condition, bookedDesks, counts) => {
  const coworker = { id: 'u1', bookedDesks }
  expect(findBookedCoworkers([coworker], 'f3', { start: 9, end: 10 })).toEqual(
    counts.map(bookingCount => ({ coworker, bookingCount })),
  )
})

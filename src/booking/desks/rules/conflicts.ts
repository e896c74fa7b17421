import type { TimeRange } from '../../../base/time/time-utils'

/** Ranges that only touch do not overlap. */
const doRangesOverlap = (a: TimeRange, b: TimeRange) => a.start < b.end && b.start < a.end

/** The bookings that overlap any of the intervals, each once and in their given order. */
export const getConflicts = <T extends TimeRange>(intervals: readonly TimeRange[], bookings: readonly T[]): T[] =>
  bookings.filter(booking => intervals.some(interval => doRangesOverlap(interval, booking)))

/** The parts of `interval` that no booking covers. `bookings` must be sorted by start and may overlap each other. */
export function cutAroundConflicts(interval: TimeRange, bookings: readonly TimeRange[]): TimeRange[] {
  const parts: TimeRange[] = []
  let cursor = interval.start
  for (const { start, end } of getConflicts([interval], bookings)) {
    if (start > cursor) parts.push({ start: cursor, end: start })
    cursor = Math.max(cursor, end)
  }
  return cursor < interval.end ? [...parts, { start: cursor, end: interval.end }] : parts
}

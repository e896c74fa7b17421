import type { Ms } from '../../base/records/common'
import type { TimeRange } from '../../base/time/time-utils'
import { MINUTE } from '../../base/time/time-zone'
import { useTime } from '../../data/time-store'

/** Servers may drop the seconds of a time. */
export const isSameTime = (a: Ms, b: Ms) => Math.abs(a - b) < MINUTE

/** Whether a booking has the requested times. A server may move a start that has just passed to its own now. */
export function hasRequestedTimes(booking: TimeRange, requested: TimeRange): boolean {
  const { now } = useTime()
  const isMoved = requested.start <= now && booking.start > requested.start && booking.start <= now + MINUTE
  return isSameTime(booking.end, requested.end) && (isMoved || isSameTime(booking.start, requested.start))
}

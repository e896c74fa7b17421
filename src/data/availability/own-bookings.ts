import type { Booking } from '../../base/records/bookings'
import type { Id, Ms } from '../../base/records/common'
import { inOrder } from './calendar'
import { memoizeByObject } from '../../base/utils/memoize'

/** A set, because a floor has thousands of bookings to look up and a set is ten times faster than an object here. */
export const getIds = memoizeByObject(
  (own: readonly { id: Id }[]): ReadonlySet<Id> => new Set(own.map(({ id }) => String(id))),
)

/**
 * The bookings that have not ended, sorted by start. Those in `own` are marked `reservedByCurrentUser`, which covers
 * bookings that the user made for others.
 */
export function getUpcoming<T extends Booking>(events: readonly T[], now: Ms, own: ReadonlySet<Id>): T[] {
  const upcoming = events.filter(({ end }) => end > now)
  return inOrder(upcoming).map(event =>
    !event.reservedByCurrentUser && own.has(String(event.reservationId))
      ? { ...event, reservedByCurrentUser: true }
      : event,
  )
}

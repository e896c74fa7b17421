import type { Booking } from '../../base/records/bookings'
import type { Id, Ms } from '../../base/records/common'
import { inOrder } from './calendar'
import { memoizeByObject } from '../../base/utils/memoize'

/** A floor has thousands of bookings to be looked up, and a set is ten times as quick there as a record. */
export const getIds = memoizeByObject((own: readonly { id: Id }[]): ReadonlySet<Id> => new Set(own.map(({ id }) => id)))

/** The bookings of a place that have not ended, in order; the user's own include those that they made for others. */
export function getUpcoming<T extends Booking>(events: readonly T[], now: Ms, own: ReadonlySet<Id>): T[] {
  const upcoming = events.filter(({ end }) => end > now)
  return inOrder(upcoming).map(event =>
    !event.reservedByCurrentUser && own.has(event.reservationId) ? { ...event, reservedByCurrentUser: true } : event,
  )
}

import type { Id, Ms } from '../../../base/records/common'
import type { PinnedCoworker } from '../../../base/records/search'

/** Without an end, the hours are open-ended. */
export interface DraftHours {
  start: Ms
  end: Ms | null
}

export interface BookedCoworker {
  /** Includes all of the coworker's bookings, because the user may still change the day. */
  coworker: PinnedCoworker
  /** The bookings within the hours, on any floor. */
  bookingCount: number
}

/** The coworkers who have booked a desk on the floor within the hours. */
export function findBookedCoworkers(people: readonly PinnedCoworker[], floorId: Id, hours: DraftHours) {
  return people.flatMap((coworker): BookedCoworker[] => {
    const bookings = (coworker.bookedDesks ?? []).filter(
      booking => booking?.end > hours.start && booking.start < (hours.end ?? Infinity),
    )
    return bookings.some(({ desk }) => desk?.floorId === floorId) ? [{ coworker, bookingCount: bookings.length }] : []
  })
}

import type { Id, Ms } from '../../base/records/common'
import type { PinnedCoworker } from '../../base/records/search'
import type { TimeRange } from '../../base/time/time-utils'

/** Finds the coworker's booking on this floor within the hours. Prefers the one matching `showPinOnDeskWithId`. */
export function findPinnedBooking(coworker: PinnedCoworker, floorId: Id, hours: TimeRange<Ms | null>) {
  const candidates = (coworker.bookedDesks ?? []).filter(
    booking =>
      booking?.desk?.floorId === floorId && booking.end > (hours.start ?? 0) && booking.start < (hours.end ?? Infinity),
  )
  return candidates.find(({ id }) => id === coworker.showPinOnDeskWithId) ?? candidates[0]
}

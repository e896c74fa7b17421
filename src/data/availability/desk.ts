import type { Booking } from '../../base/records/bookings'
import type { Id, Ms } from '../../base/records/common'
import { dataWhenAvailable } from '../../base/promises'
import type { TimeRange } from '../../base/time/time-utils'
import { useDesks, type LiveDesk } from '../desks-and-rooms/desks-store'
import { CurrentFeature } from '../features/current-feature'
import { useUserReservationsSubscription } from '../reservations/user-reservations-store'
import { useTime } from '../time-store'
import { createRequestedHours } from './requested-hours'
import { deskAvailabilityStatus, type DeskAvailability } from './availability'
import { getDeskHours } from './bookable-hours'
import { getIds, getUpcoming } from './own-bookings'
import { getDeskOrder, getDeskStatus, type PlaceStatus } from './place-status'
import { memoizeLast, memoizeByObject } from '../../base/utils/memoize'

const hours = createRequestedHours(getDeskHours)

function describe(desk: LiveDesk) {
  const upcoming = memoizeLast((now: Ms, own: ReadonlySet<Id>) => getUpcoming(desk.events, now, own))
  const getAvailability = memoizeLast(deskAvailabilityStatus)
  return {
    ...desk,
    /** Bookings that have not ended, sorted by start. */
    get events(): readonly Booking[] {
      return upcoming(useTime().now, getIds(useUserReservationsSubscription().response.desk))
    },
    /** For the hours chosen on the map, otherwise for the rest of today. Empty if the desk is not bookable. */
    get availability(): Partial<DeskAvailability> {
      return desk.isBookable ? getAvailability(this.events, hours.chosen()) : {}
    },
    getAvailabilityOfRangeDates(range: TimeRange): DeskAvailability {
      return deskAvailabilityStatus(this.events, hours.within(range))
    },
    getAvailabilityStatus(): PlaceStatus | undefined {
      return getDeskStatus(this.availability.status, desk.occupancy)
    },
    /** Sort rank: lower values come first. */
    get availabilityOrder(): number {
      return getDeskOrder(this.getAvailabilityStatus())
    },
  }
}
const toDesk = memoizeByObject(describe)

export type Desk = ReturnType<typeof describe>

export const Desk = {
  find(floorId: Id, deskId: Id): Desk | undefined {
    const desk = useDesks().find(floorId, deskId)
    return desk && toDesk(desk)
  },
  onFloor: (floorId: Id): Desk[] => useDesks().desksOnFloor(floorId).map(toDesk),
  bookableDesks: (floorId: Id): Desk[] => useDesks().bookableDesks(floorId).map(toDesk),
  /** Resolves once the floor's desks have loaded, or at once if desks are disabled. Does not subscribe to the floor. */
  awaitUpdatesForFloor: (floorId: Id): Promise<unknown> =>
    dataWhenAvailable(() => !CurrentFeature.get('desks').hasBuildingAccess() || useDesks().settled(floorId))(),
}

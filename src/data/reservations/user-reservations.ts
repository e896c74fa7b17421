import type { DeskReservation } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import { isSameId } from '../../base/utils/id-utils'
import { useTime } from '../time-store'
import { useUserInfo } from '../user/user-info-store'
import { useUserReservationsSubscription } from './user-reservations-store'

/** The user's currently active booking for the given desk, or for any desk. Bookings made for coworkers do not count. */
export function reservationForDesk(desk?: { id: Id }): DeskReservation | undefined {
  const { now } = useTime()
  const { email } = useUserInfo()
  return useUserReservationsSubscription()
    .response.desk.filter(({ organizer, start, end }) => organizer === email && start <= now && now <= end)
    .find(booking => !desk || isSameId(booking.desk.id, desk.id))
}

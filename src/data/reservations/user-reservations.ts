import type { DeskReservation } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import { useTime } from '../time-store'
import { useUserReservationsSubscription } from './user-reservations-store'

/** The user's desk booking that runs now, on that desk or on any. */
export function reservationForDesk(desk?: { id: Id }): DeskReservation | undefined {
  const { now } = useTime()
  return useUserReservationsSubscription().response.desk.find(
    booking => booking.start <= now && now <= booking.end && (!desk || booking.desk.id === desk.id),
  )
}

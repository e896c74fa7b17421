import type { DeskReservation } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import { useTime } from '../time-store'
import { useUserReservationsSubscription } from './user-reservations-store'

/** The user's currently active booking for the given desk, or for any desk if omitted. */
export function reservationForDesk(desk?: { id: Id }): DeskReservation | undefined {
  const { now } = useTime()
  return useUserReservationsSubscription().response.desk.find(
    booking => booking.start <= now && now <= booking.end && (!desk || String(booking.desk.id) === String(desk.id)),
  )
}

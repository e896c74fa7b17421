import type { DeskReservation } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import { useTime } from '../time-store'
import { useUserReservationsSubscription } from './user-reservations-store'

/** The user's own bookings, by their ids and by the clock. */
export function useUserReservations() {
  const subscription = useUserReservationsSubscription()
  return {
    get roomReservations() {
      return subscription.roomReservations
    },
    get deskReservations() {
      return subscription.deskReservations
    },
    /** The desk booking that runs now, on that desk or on any. */
    reservationForDesk(desk?: { id: Id }): DeskReservation | undefined {
      const { now } = useTime()
      return subscription.response.desk.find(
        booking => booking.start <= now && now <= booking.end && (!desk || booking.desk.id === desk.id),
      )
    },
  }
}

import { computed } from 'vue'
import type { Id } from '../../../base/records/common'
import { isSameId } from '../../../base/utils/id-utils'
import { useUserCheckInSubscription } from '../../../data/reservations/user-check-in-store'
import { useUserReservationsSubscription } from '../../../data/reservations/user-reservations-store'
import { useUserInfo } from '../../../data/user/user-info-store'
import { toDeskBooking, type DeskBooking } from './desk-booking'

/** The user's desk bookings with their check-ins, in the server's order. */
export function useDeskBookings() {
  const reservations = useUserReservationsSubscription()
  const checkIns = useUserCheckInSubscription()
  const user = useUserInfo()

  const all = computed(() => reservations.response.desk.map(each => toDeskBooking(each, checkIns.response.desk)))
  const isOwn = ({ organizer }: Pick<DeskBooking, 'organizer'>) => organizer === user.email

  return {
    all,
    /** The bookings for the user. */
    ownBookings: computed(() => all.value.filter(isOwn)),
    /** The bookings that the user made for coworkers. */
    delegateBookings: computed(() => all.value.filter(booking => !isOwn(booking))),
    isOwn,
    findBooking: (id: Id) => all.value.find(({ reservationId }) => isSameId(reservationId, id)),
  }
}

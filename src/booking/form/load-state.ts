import { computed } from 'vue'
import { reloadPage } from '../../base/page-leave'
import { RequestStatus } from '../../base/request-status'
import { useRooms } from '../../data/desks-and-rooms/rooms-store'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'

export type LoadState = 'loading' | 'ready' | 'failed'

/** Reopens a failed subscription. Reloads the page if the stream is disabled, since that setting is read at sign-in. */
export function retrySubscription(resubscribe: () => void) {
  if (useRooms().enabled === false) reloadPage()
  else resubscribe()
}

/** The load state of the user's own room and desk bookings. */
export function useReservationsState() {
  const reservations = useUserReservationsSubscription()
  const state = computed<LoadState>(() => {
    if (reservations.status === RequestStatus.RESPONDED) return 'ready'
    // Before the stream's code has loaded, the subscription has neither started nor failed.
    return reservations.hasFailed || useRooms().enabled === false ? 'failed' : 'loading'
  })
  return { state, retry: () => retrySubscription(reservations.subscribe) }
}

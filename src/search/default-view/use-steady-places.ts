import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { RequestStatus } from '../../base/request-status'
import { reservationForDesk } from '../../data/reservations/user-reservations'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { searchApi } from '../../data/search/search-api'
import { useUserInfo } from '../../data/user/user-info-store'
import type { Hit } from '../hits/hit'
import { useSavedPlaces } from '../hits/pins/use-saved-places'
import { toDeskHit } from './saved-hits'

/** In ms. */
const LONGEST_WAIT = 1000

interface Arrangement {
  /** Saved places that load too late go below the floor's locations, which the user may already be reaching for. */
  savedPlaces: 'loading' | 'first' | 'last'
  bookedDesk: Hit | undefined
}

/**
 * Decides what the default view shows where, so that nothing moves under the user's finger. Waits for the saved places
 * and the booked desk, but at most a second, then for whichever of the two lists loads first. If that is the floor's
 * locations, the saved places appear below them once they have loaded. The result is undefined while both lists are
 * loading.
 */
export function useSteadyPlaces(hasFloorLoaded: () => boolean) {
  const savedPlaces = useSavedPlaces()
  const reservations = useUserReservationsSubscription()
  const arrangement = shallowRef<Arrangement>()

  /** Null if there is none, undefined while loading. */
  const bookedDesk = shallowRef<Hit | null>()
  const knowsReservations = () =>
    reservations.status === RequestStatus.RESPONDED || reservations.hasFailed || useUserInfo().disableWebsockets
  watch(
    [searchApi, knowsReservations, () => reservationForDesk()?.desk.id],
    async ([backEnd, isKnown], _, onCleanup) => {
      let isStale = false
      onCleanup(() => (isStale = true))
      bookedDesk.value = undefined
      if (!backEnd || !isKnown) return
      const desk = reservationForDesk()?.desk
      const hit = desk && (await backEnd.getObject({ ...desk, filter: 'desks' }).catch(() => null))
      if (!isStale) bookedDesk.value = hit ?? null
    },
    { immediate: true },
  )

  const isLate = ref(false)
  const timer = setTimeout(() => (isLate.value = true), LONGEST_WAIT)
  onScopeDispose(() => clearTimeout(timer))

  /** The saved places wait for the list of bookings, but at most a second too. */
  const areBookingsLate = ref(false)
  watch(
    savedPlaces.settled,
    (isSettled, _, onCleanup) => {
      const timer = isSettled ? setTimeout(() => (areBookingsLate.value = true), LONGEST_WAIT) : undefined
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )

  /** After a second, the row is drawn from the booking itself, without its search hit. */
  const deskRow = computed(() => {
    if (bookedDesk.value !== undefined || !isLate.value || !knowsReservations()) return bookedDesk.value
    const booking = reservationForDesk()
    return booking ? toDeskHit(booking) : null
  })

  watch(
    [savedPlaces.settled, deskRow, () => isLate.value && hasFloorLoaded(), areBookingsLate],
    ([hasPlaces, desk, showsFloor, areBookingsLate]) => {
      const previous = arrangement.value?.savedPlaces
      if (previous === 'first' || previous === 'last') return
      // Saved places that are ready when the floor's locations appear go above them, even without the bookings.
      const isReady = hasPlaces && (desk !== undefined || areBookingsLate || (showsFloor && !previous))
      if (isReady) arrangement.value = { savedPlaces: previous ? 'last' : 'first', bookedDesk: desk ?? undefined }
      else if (showsFloor) arrangement.value = { savedPlaces: 'loading', bookedDesk: undefined }
    },
    { immediate: true },
  )
  return arrangement
}

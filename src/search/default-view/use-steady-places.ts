import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { RequestStatus } from '../../base/request-status'
import { reservationForDesk } from '../../data/reservations/user-reservations'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { searchApi } from '../../data/search/search-api'
import { useUserInfo } from '../../data/user/user-info-store'
import type { Hit } from '../hits/hit'
import { useSavedPlaces } from '../hits/pins/use-saved-places'

/** In ms. */
const LONGEST_WAIT = 1000

interface Arrangement {
  /** Saved places that load too late go below the floor's locations, which the user may already be reaching for. */
  savedPlaces: 'first' | 'last'
  bookedDesk: Hit | undefined
}

/**
 * Decides once what the default view shows where, so that nothing moves under the user's finger. Waits for the saved
 * places and the booked desk, but at most a second, then for whichever of the two lists loads first. Until then the
 * result is undefined.
 */
export function useSteadyPlaces(hasFloorLoaded: () => boolean) {
  const savedPlaces = useSavedPlaces()
  const reservations = useUserReservationsSubscription()
  const arrangement = shallowRef<Arrangement>()

  /** Null if there is none, undefined while loading. */
  const bookedDesk = shallowRef<Hit | null>()
  const knowsReservations = () => reservations.status === RequestStatus.RESPONDED || useUserInfo().disableWebsockets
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

  const order = computed(() => {
    if (savedPlaces.settled() && (isLate.value || bookedDesk.value !== undefined)) return 'first'
    return isLate.value && hasFloorLoaded() ? 'last' : undefined
  })
  watch(
    order,
    place => {
      if (place) arrangement.value ??= { savedPlaces: place, bookedDesk: bookedDesk.value ?? undefined }
    },
    { immediate: true },
  )
  return arrangement
}

import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { FIRST_PAGE, type Hit } from '../hits/hit'
import { isAvailabilitySettled, useLiveFloors } from '../hits/live-availability'
import { useSavedPlaces } from '../hits/pins/use-saved-places'
import type { FoundHits } from './use-search-results'

/** In ms. */
const LONGEST_WAIT = 1000

/**
 * Fixes the order of each search result, so that no hit moves while the user reaches for it. Waits for what the order
 * depends on, the saved places and the availability of the first hits, but at most a second. Until then the order of
 * the previous result is returned if that has the same hits, or else undefined.
 */
export function useSteadyOrder(getResult: () => FoundHits, getSorted: () => readonly Hit[]) {
  const savedPlaces = useSavedPlaces()
  const order = shallowRef<readonly Hit[]>()
  const isWaiting = ref(true)
  let timer: ReturnType<typeof setTimeout> | undefined

  const first = computed(() => (isWaiting.value ? getSorted().slice(0, FIRST_PAGE) : []))
  function isSettled() {
    const { term, filter } = getResult().criteria
    const ranksByAvailability = !term && (filter === 'rooms' || filter === 'desks')
    return savedPlaces.settled() && (!ranksByAvailability || first.value.every(isAvailabilitySettled))
  }
  useLiveFloors(
    () => first.value,
    () => getResult().hits,
  )

  function fixOrder() {
    clearTimeout(timer)
    order.value = getSorted()
    isWaiting.value = false
  }
  watch(
    getResult,
    ({ hits }) => {
      clearTimeout(timer)
      const ids = new Set(hits.map(({ id }) => id))
      if (order.value?.length !== hits.length || !order.value.every(({ id }) => ids.has(id))) order.value = undefined
      isWaiting.value = true
      timer = setTimeout(fixOrder, LONGEST_WAIT)
    },
    { immediate: true },
  )
  watch(
    () => isWaiting.value && isSettled(),
    isReady => isReady && fixOrder(),
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))
  return order
}

import { computed, watch } from 'vue'
import type { CurrentLocation } from '../../../data/current/current-location'
import { useLiveListWait } from '../../live-list-wait-store'
import { getPendingPlaces } from './shortcut-row'

/** In ms. The live lists do not load while the connection is down. */
const MAX_WAIT = 5000

/** The places of `getPendingPlaces`, for as long as it is worth waiting for them. */
export function usePendingPlaces(getLocation: () => ReturnType<typeof CurrentLocation.persisted>) {
  const wait = useLiveListWait()
  const pending = computed(() => getPendingPlaces(getLocation()))
  watch(
    [() => getLocation().zoneID, () => pending.value.length > 0],
    ([, isPending], _, onCleanup) => {
      if (!isPending) return void (wait.hasTimedOut = false)
      const timer = setTimeout(() => (wait.hasTimedOut = true), MAX_WAIT)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
  return computed(() => (wait.hasTimedOut ? [] : pending.value))
}

import { watch } from 'vue'
import { isFirstPageLoading } from '../base/first-page'
import { dataWhenAvailable } from '../base/promises'
import type { ServiceRegistry } from '../base/services'
import { useDesks } from '../data/desks-and-rooms/desks-store'
import { useCurrentFloor, useCurrentLocation } from '../data/location/current-location-store'

/** In ms. After this time on a slow or failing network, the rest loads too. */
const MAX_WAIT = 2000

/**
 * Until the first page knows the user's location and, on the map, the floor's desks, it has the network to itself:
 * whatever it can do without waits for `firstPageLoaded`.
 */
export function followFirstPage({
  router,
  ConnectivityErrorMsg,
}: Pick<ServiceRegistry, 'router' | 'ConnectivityErrorMsg'>) {
  isFirstPageLoading.value = true
  const hasDesks = () => router.includes('app.home') || !useDesks().loading(useCurrentFloor().id ?? '')
  const stopWatching = watch(
    () => Boolean(router.current.name) && useCurrentLocation().loaded && hasDesks(),
    isLoaded => isLoaded && requestAnimationFrame(() => setTimeout(end)),
    // By then the map has subscribed to its desks.
    { flush: 'post' },
  )
  // Code that fails to load in an outage would stay missing until a reload.
  const endOnceConnected = () => void dataWhenAvailable(() => !ConnectivityErrorMsg.showMessage)().then(end)
  const stopWaiting = watch(
    () => router.current.name,
    () => setTimeout(endOnceConnected, MAX_WAIT),
  )
  function end() {
    stopWatching()
    stopWaiting()
    isFirstPageLoading.value = false
  }
}

import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { trackEvent } from '../../base/analytics'
import type { DirectionsPath, RouteFloor } from './directions-path'
import { isEmergencyExit, type Destination, type DirectionsEndpoint, type EndpointName } from './endpoint'

/** "initial" has no route, "overview" shows the whole route, and "navigating" steps through it floor by floor. */
export type DisplayState = 'initial' | 'overview' | 'navigating'

/** The requested route and the fetched one. The directions panel fetches a route whenever the request changes. */
export const useDirections = defineStore('directions', () => {
  const from = shallowRef<DirectionsEndpoint | null>(null)
  const to = shallowRef<Destination | null>(null)
  /** Requests step-free routes only. */
  const pathAccessibility = ref(false)
  const path = shallowRef<DirectionsPath>()
  const displayState = ref<DisplayState>('initial')
  /** The floor of the route that was last displayed while navigating. */
  const lastFloor = shallowRef<RouteFloor>()
  const loading = ref(false)

  function setDirectionsEndpoint(name: EndpointName, endpoint: DirectionsEndpoint) {
    trackEvent('Directions Input Selection', { Name: name })
    if (name === 'from') from.value = endpoint
    else to.value = endpoint
  }

  /** Shows a route's overview, or removes the route. */
  function updatePath(next: DirectionsPath | undefined) {
    path.value = next
    displayState.value = next ? 'overview' : 'initial'
    lastFloor.value = undefined
    loading.value = false
  }

  return {
    from,
    to,
    pathAccessibility,
    path,
    displayState,
    lastFloor,
    loading,
    noEndpointsSelected: computed(() => !from.value && !to.value),
    bothEndpointsSelected: computed(() => Boolean(from.value && to.value)),
    isNavigating: computed(() => displayState.value === 'navigating'),
    leadsToExit: computed(() => isEmergencyExit(to.value)),
    setDirectionsEndpoint,
    updatePath,
    setEmergencyExitEndpoints(origin: DirectionsEndpoint) {
      trackEvent('Directions Input Selection', { Name: 'to' })
      to.value = { isEmergencyExit: true }
      setDirectionsEndpoint('from', origin)
    },
    removeDirectionsEndpoint(name: EndpointName) {
      if (name === 'from') from.value = null
      else to.value = null
    },
    /** Does nothing if the destination is the emergency exit, which cannot be an origin. */
    swapEndpoints() {
      const origin = to.value
      if (isEmergencyExit(origin)) return
      to.value = from.value
      from.value = origin
      trackEvent('Directions reverse click')
    },
    togglePathAccessibility() {
      pathAccessibility.value = !pathAccessibility.value
      trackEvent('Directions Accessibility Toggle', { Accessibility: pathAccessibility.value })
    },
    setDisplayState: (state: DisplayState) => (displayState.value = state),
    setLoading: (isLoading: boolean) => (loading.value = isLoading),
    updateLastFloor: (floor: RouteFloor) => (lastFloor.value = floor),
    reset() {
      from.value = to.value = null
      pathAccessibility.value = false
      updatePath(undefined)
    },
  }
})

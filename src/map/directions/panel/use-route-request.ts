import { onScopeDispose, watch } from 'vue'
import { captureException } from '../../../base/error-reports'
import { emit } from '../../../base/events'
import { createRequestGuard } from '../../../base/request-guard'
import { t } from '../../../base/translator'
import { fetchRelatedBuildings } from '../../../data/buildings/load-location-data'
import { useLocationData } from '../../../data/buildings/location-data-store'
import { getExit, getPath, NO_PATH_TOAST, showDirectionsError } from '../../../data/directions/directions-api'
import { annotatePathBuildings } from '../../../data/directions/directions-path'
import { useDirections } from '../../../data/directions/directions-store'
import { isEmergencyExit, type Destination, type DirectionsEndpoint } from '../../../data/directions/endpoint'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { showErrorToast } from '../../../kit/toasts/error-toast'
import { ACTIONS } from '../../../kit/toasts/toast-service'
import { texts } from '../texts'
import { useRouteFloors } from '../use-route-floors'

const FAILED_TOAST = 'directionsFailed'

/** The failure of an earlier request must not stay on screen above a new route. */
function hideErrorToasts() {
  for (const id of [NO_PATH_TOAST, FAILED_TOAST]) emit('toast.hideToast', { id, result: { action: ACTIONS.TIMEOUT } })
}

/** Fetches the route whenever an endpoint or the step-free switch changes. Stale responses are ignored. */
export function useRouteRequest() {
  const directions = useDirections()
  const { setFloor } = useRouteFloors()
  const beginRequest = createRequestGuard()
  const campusLoaded = useCurrentBuilding().awaitFetch().then(fetchRelatedBuildings).catch(captureException)

  async function requestPath(from: DirectionsEndpoint, to: Destination) {
    const isExit = isEmergencyExit(to)
    const path = await (isExit ? getExit(from) : getPath(from, to, directions.pathAccessibility))
    // Only a route through several buildings needs their campus.
    if (path.floors.some(({ buildingId }) => buildingId !== from.building.id)) await campusLoaded
    return { ...annotatePathBuildings(path, useLocationData().findBuilding), isEmergencyExit: isExit }
  }

  async function fetchPath() {
    const isNewest = beginRequest()
    const { from, to } = directions
    if (!from || !to) return directions.updatePath(undefined)
    directions.setLoading(true)
    hideErrorToasts()
    try {
      const path = await requestPath(from, to)
      if (isNewest()) await setFloor(path.overviewFloor)
      if (!isNewest()) return
      emit('locationPopup.close')
      directions.updatePath(path)
    } catch (error) {
      if (!isNewest()) return
      directions.updatePath(undefined)
      if (!showDirectionsError(error)) showErrorToast(FAILED_TOAST, t(texts.routeFailed))
    }
  }

  watch([() => directions.from, () => directions.to, () => directions.pathAccessibility], fetchPath, {
    immediate: true,
  })
  onScopeDispose(beginRequest)

  return { fetchPath }
}

import { onScopeDispose, watch } from 'vue'
import { captureException } from '../../../base/error-reports'
import { emit } from '../../../base/events'
import { createRequestGuard } from '../../../base/request-guard'
import { t } from '../../../base/translator'
import { fetchRelatedBuildings } from '../../../data/buildings/load-location-data'
import { useLocationData } from '../../../data/buildings/location-data-store'
import { getExit, getPath, showDirectionsError } from '../../../data/directions/directions-api'
import { annotatePathBuildings } from '../../../data/directions/directions-path'
import { useDirections } from '../../../data/directions/directions-store'
import { isEmergencyExit, type Destination, type DirectionsEndpoint } from '../../../data/directions/endpoint'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { showErrorToast } from '../../../kit/toasts/error-toast'
import { texts } from '../texts'
import { useRouteFloors } from '../use-route-floors'

/** Fetches the route whenever an end or the step-free switch changes. Only the newest request has an effect. */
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
    try {
      const path = await requestPath(from, to)
      if (isNewest()) await setFloor(path.overviewFloor)
      if (!isNewest()) return
      emit('locationPopup.close')
      directions.updatePath(path)
    } catch (error) {
      if (!isNewest()) return
      directions.updatePath(undefined)
      if (!showDirectionsError(error)) showErrorToast('directionsFailed', t(texts.routeFailed))
    }
  }

  watch([() => directions.from, () => directions.to, () => directions.pathAccessibility], fetchPath, {
    immediate: true,
  })
  onScopeDispose(beginRequest)

  return { fetchPath }
}

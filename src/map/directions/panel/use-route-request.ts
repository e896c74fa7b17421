import { onScopeDispose, watch } from 'vue'
import { captureException } from '../../../base/error-reports'
import { emit } from '../../../base/events'
import { HttpError } from '../../../base/http'
import { createRequestGuard } from '../../../base/request-guard'
import { t } from '../../../base/translator'
import { deepEqual } from '../../../base/utils/object-utils'
import { useApp } from '../../../data/app/app-store'
import { campusId, fetchRelatedBuildings } from '../../../data/buildings/load-location-data'
import { useLocationData } from '../../../data/buildings/location-data-store'
import { getExit, getPath, NO_PATH_TOAST, showDirectionsError } from '../../../data/directions/directions-api'
import { annotatePathBuildings } from '../../../data/directions/directions-path'
import { useDirections } from '../../../data/directions/directions-store'
import { isEmergencyExit, type Destination, type DirectionsEndpoint } from '../../../data/directions/endpoint'
import { useCurrentFloor } from '../../../data/location/current-location-store'
import { showErrorToast } from '../../../kit/toasts/error-toast'
import { hideToasts } from '../../../kit/toasts/hide-toasts'
import { texts } from '../texts'
import { useRouteFloors } from '../use-route-floors'

const FAILED_TOAST = 'directionsFailed'

/** The failure of an earlier request must not stay on screen above a new route. */
function hideErrorToasts() {
  hideToasts([NO_PATH_TOAST, FAILED_TOAST])
}

async function requestPath(from: DirectionsEndpoint, to: Destination, isStepFree: boolean) {
  const isExit = isEmergencyExit(to)
  const path = await (isExit ? getExit(from) : getPath(from, to, isStepFree))
  return { ...annotatePathBuildings(path, useLocationData().findBuilding), isEmergencyExit: isExit }
}

/** Whether the request got no response, so that nothing is known about the route. */
const isUnanswered = (error: unknown) => error instanceof HttpError && error.status === 0

/** Fetches the route whenever an endpoint or the step-free switch changes. Stale responses are ignored. */
export function useRouteRequest() {
  const directions = useDirections()
  const { setFloor } = useRouteFloors()
  const beginRequest = createRequestGuard()
  /** The request that the displayed route answers. */
  let answered: Pick<typeof directions, 'from' | 'to' | 'pathAccessibility'> | undefined
  const isAnswered = () =>
    directions.path !== undefined &&
    directions.from === answered?.from &&
    directions.to === answered?.to &&
    directions.pathAccessibility === answered?.pathAccessibility

  async function fetchPath() {
    const isNewest = beginRequest()
    const { from, to, pathAccessibility } = directions
    if (!from || !to) return directions.updatePath(undefined)
    const params = { from, to, pathAccessibility }
    directions.setLoading(true)
    hideErrorToasts()
    try {
      const path = await requestPath(from, to, pathAccessibility)
      if (isNewest()) await setFloor(path.overviewFloor)
      if (!isNewest()) return
      emit('locationPopup.close')
      directions.updatePath(path)
      answered = params
    } catch (error) {
      if (!isNewest()) return
      // The user may be walking the displayed route, so it stays if the request only repeats it or got no response.
      if (directions.path && (isUnanswered(error) || deepEqual(params, answered))) {
        Object.assign(directions, answered)
        directions.setLoading(false)
      } else directions.updatePath(undefined)
      if (!showDirectionsError(error)) showErrorToast(FAILED_TOAST, t(texts.routeFailed))
    }
  }

  function update() {
    if (!isAnswered()) return void fetchPath()
    // Back to the request of the displayed route.
    beginRequest()
    directions.setLoading(false)
  }

  watch([() => directions.from, () => directions.to, () => directions.pathAccessibility], update, { immediate: true })
  // A route that failed while the device was offline, for example the one to the emergency exit.
  watch(
    () => useApp().onLine,
    onLine => {
      if (!onLine) return
      hideErrorToasts()
      if (!directions.path) void fetchPath()
    },
  )
  onScopeDispose(beginRequest)
  useCampusOfRoute()

  return { fetchPath }
}

/** Keeps the campus of a route through several buildings loaded, and moves the overview to its map. */
function useCampusOfRoute() {
  const directions = useDirections()
  const floor = useCurrentFloor()
  const locationData = useLocationData()
  const { setFloor } = useRouteFloors()
  let isLoading = false

  async function loadCampus() {
    if (isLoading) return
    isLoading = true
    await fetchRelatedBuildings().catch(captureException)
    isLoading = false
  }

  const isRouteKnown = () => directions.path?.buildings.every(({ id }) => locationData.findBuilding(id)) ?? true

  // The user's building, and with it the campus, can become known after the panel has opened.
  watch(campusId, id => id && void loadCampus(), { immediate: true })
  // The request may have failed, so each new route or floor tries again.
  watch([() => directions.path?.floors, () => floor.id], () => {
    if (!isRouteKnown()) void loadCampus()
  })
  // The campus can arrive after the route.
  watch(
    () => locationData.buildings,
    () => {
      const { path, displayState } = directions
      if (!path || !isRouteKnown()) return
      const next = annotatePathBuildings(path, locationData.findBuilding)
      if (deepEqual(next, path)) return
      directions.path = next
      const isOverviewDisplayed = displayState === 'overview' && floor.id === path.overviewFloor.id
      if (isOverviewDisplayed && floor.id !== next.overviewFloor.id) void setFloor(next.overviewFloor)
    },
  )
}

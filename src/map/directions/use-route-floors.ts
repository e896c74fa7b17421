import { computed } from 'vue'
import { emit } from '../../base/events'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import type { FloorReference, RouteFloor } from '../../data/directions/directions-path'
import { useDirections } from '../../data/directions/directions-store'
import { useCurrentFloor } from '../../data/location/current-location-store'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { texts } from './texts'

/** Displays the floors of the route without changing the user's own location. */
export function useRouteFloors() {
  const locationService = useService('CurrentLocationService')
  const directions = useDirections()
  const floor = useCurrentFloor()

  /** Undefined while the displayed floor is not on the route. A route can cross the same floor twice. */
  const currentFloorPath = computed(() => {
    const { path, lastFloor, isNavigating } = directions
    return isNavigating && lastFloor?.id === floor.id ? lastFloor : path?.floors.find(({ id }) => id === floor.id)
  })

  /** Resolves to whether the floor is displayed. A failure shows a toast, unless another floor was requested since. */
  async function setFloor({ buildingId, id }: FloorReference): Promise<boolean> {
    const showing = locationService.showFloor(buildingId, id)
    const request = locationService.awaitSetBuilding()
    if (await showing) return true
    if (request === locationService.awaitSetBuilding()) showErrorToast('directionsFloorFailed', t(texts.floorFailed))
    return false
  }

  async function navigateTo(leg: RouteFloor) {
    const floors = directions.path?.floors
    const wasNavigating = directions.isNavigating
    if (!(await setFloor(leg)) || floors !== directions.path?.floors || directions.loading) return
    // The user pressed "Exit Directions" while the floor was loading.
    if (wasNavigating && !directions.isNavigating) return
    emit('locationPopup.close')
    directions.updateLastFloor(leg)
    directions.setDisplayState('navigating')
  }

  function endDirectionsNavigation() {
    if (!directions.path) return
    directions.setDisplayState('overview')
    void setFloor(directions.path.overviewFloor)
  }

  return { currentFloorPath, setFloor, navigateTo, endDirectionsNavigation }
}

import { useLocationData } from '../buildings/location-data-store'
import { SuggestedCoordinates } from '../position/suggested-coordinates'
import type { DirectionsEndpoint } from './endpoint'
import { toEndpoint } from './map-endpoints'

/** The device's position at this moment. Undefined unless indoor positioning knows its floor. */
export function getPositionEndpoint(): DirectionsEndpoint | undefined {
  const floor = SuggestedCoordinates.getBeaconFloorData()
  if (!floor) return undefined
  const building = useLocationData().findBuilding(floor.buildingId)
  const endpoint = toEndpoint({ building, floor }, SuggestedCoordinates.position(floor))
  return endpoint && { ...endpoint, isCurrentPosition: true }
}

import type { XY } from '../../base/records/common'
import { campusIdOf } from '../buildings/campus'
import { useCurrentFloor, useCurrentLocation, type Place } from '../location/current-location-store'
import type { DirectionsEndpoint } from './endpoint'

export function toEndpoint(
  { building, floor }: Place,
  coordinates?: XY,
  name?: string,
): DirectionsEndpoint | undefined {
  if (!building || !floor || !coordinates) return undefined
  return {
    name,
    coordinates: { x: Math.round(coordinates.x), y: Math.round(coordinates.y) },
    floor: { id: floor.id, name: floor.name },
    building: { id: building.id, fullname: building.fullname },
    campusBuilding: campusIdOf(building),
  }
}

/** The user's location as a route endpoint, whichever floor is displayed. Undefined if the user has no zone. */
export function getOwnEndpoint() {
  const { persistedLocation, persistedLocationFloor: floor } = useCurrentLocation()
  const { building, coordinates, zoneName } = persistedLocation
  return toEndpoint({ building, floor }, coordinates, zoneName)
}

/** A point on the displayed floor. */
export const getEndpointOnMap = (coordinates: XY | undefined, name?: string) =>
  toEndpoint({ building: useCurrentLocation().shown.building, floor: useCurrentFloor().data }, coordinates, name)

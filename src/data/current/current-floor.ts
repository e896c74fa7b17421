import { useDesks } from '../desks-and-rooms/desks-store'
import type { Floor } from '../buildings/location-data'
import { useCurrentBuilding } from '../place/current-building-store'
import { useCurrentFloor, useCurrentLocation } from '../location/current-location-store'
import { toTilesPath } from '../place/tiles-path'

/** Extends a floor with derived values. Without a floor they are undefined or false. */
function describe(floor: Partial<Floor> = {}) {
  const { id = '', mapDimensions, buildingId } = floor
  const { floorHasBookableDesks, floorHasOccupancyDesks } = useDesks()
  return {
    ...floor,
    hasDesks: floorHasBookableDesks(id) || floorHasOccupancyDesks(id),
    inCurrentBuilding: buildingId !== undefined && buildingId === useCurrentBuilding().data.id,
    tilesPath: toTilesPath(floor.buildingShortname, floor.name, floor.space_id),
    centerCoordinates: mapDimensions && { x: Math.floor(mapDimensions.x / 2), y: Math.floor(mapDimensions.y / 2) },
  }
}

export const CurrentFloor = {
  /** The floor that the user is viewing. */
  get: () => describe(useCurrentFloor().data),
  /** Where the user is. */
  persisted: () => describe(useCurrentLocation().persistedLocationFloor),
}

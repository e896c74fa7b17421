import { RequestStatus } from '../../base/request-status'
import { useLocationData } from '../buildings/location-data-store'
import type { LocationInfo } from '../status/location-info'
import type { Place } from '../location/current-location-store'
import { useWhereami } from '../place/whereami-store'

/**
 * Where the user is: in the zone that the status names, else in the building where the server last saw them. Nothing
 * while an answer or the building's data are on their way.
 */
export function findUser(info: LocationInfo): Place | undefined {
  const { findBuilding } = useLocationData()
  if (info.zoneIsValid) {
    const building = findBuilding(info.building.id)
    return building && { building, floor: building.floorHash[info.floorName], zone: info }
  }
  const { lastBuildingId, lastZoneId, status } = useWhereami()
  const isZoneToCome = info.zoneIsValid === undefined && lastZoneId !== ''
  if (isZoneToCome) return undefined
  if (!lastBuildingId) return status === RequestStatus.RESPONDED ? {} : undefined
  const building = findBuilding(lastBuildingId)
  return building && { building }
}

import type { Id } from '../../base/records/common'
import { RequestStatus } from '../../base/request-status'
import { useLocationData } from '../buildings/location-data-store'
import type { LocationInfo } from '../status/location-info'
import type { Place } from '../location/current-location-store'
import { useWhereami } from '../place/whereami-store'

/** The id of the building where the user is, which may still be loading. Empty if it is unknown. */
export const getUserBuildingId = (info: LocationInfo): Id =>
  info.zoneIsValid ? info.building.id : useWhereami().lastBuildingId

/**
 * The user's location: the zone from the status response, otherwise their last known building. Returns undefined while
 * a response or the building's data is still loading.
 */
export function findUser(info: LocationInfo): Place | undefined {
  const { findBuilding } = useLocationData()
  if (info.zoneIsValid) {
    const building = findBuilding(info.building.id)
    return building && { building, floor: building.floorHash[info.floorName], zone: info }
  }
  const { lastBuildingId, lastZoneId, status } = useWhereami()
  const isZonePending = info.zoneIsValid === undefined && lastZoneId !== ''
  if (isZonePending) return undefined
  if (!lastBuildingId) return status === RequestStatus.RESPONDED ? {} : undefined
  const building = findBuilding(lastBuildingId)
  return building && { building }
}

import type { Id } from '../../base/records/common'
import { useCurrentBuilding } from '../place/current-building-store'
import type { LocationDataBuilding } from './location-data'
import { useLocationData } from './location-data-store'

/** The building's own id if it is a campus, otherwise the id of its campus, if any. */
export const campusIdOf = (building: { id: Id; isCampus: boolean; campusBuildingId: Id | null }): Id | null =>
  building.isCampus ? building.id : building.campusBuildingId

/** The loaded campus to which the user's building belongs. Undefined if that building is the campus itself. */
export const campusDataBuilding = (): LocationDataBuilding | undefined =>
  useLocationData().findBuilding(useCurrentBuilding().data.campusBuildingId ?? '')

/** The loaded buildings of a campus, without the campus itself. */
export const findBuildingsInCampus = (campusId: Id | null): LocationDataBuilding[] =>
  Object.values(useLocationData().buildings).filter(building => campusId && building.campusBuildingId === campusId)

/** Whether a building is the parent itself or one of the parent's loaded buildings. */
export const isBuildingIdInsideParent = (parentId: Id, childId: Id): boolean =>
  parentId === childId || findBuildingsInCampus(parentId).some(({ id }) => id === childId)

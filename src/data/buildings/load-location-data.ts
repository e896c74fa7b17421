import { createRequestGuard } from '../../base/request-guard'
import type { Id } from '../../base/records/common'
import { useCurrentBuilding } from '../place/current-building-store'
import { useUserInfo } from '../user/user-info-store'
import { campusIdOf, findBuildingsInCampus } from './campus'
import { normalizeLocationData, type LocationDataBuilding } from './location-data'
import { fetchBuildingLocationData, fetchCampusBuildings as fetchCampus, fetchLocationData } from './location-data-api'
import { useLocationData } from './location-data-store'

const beginCampusRequest = createRequestGuard()
let newest: { id: Id; promise: Promise<LocationDataBuilding | undefined> } | undefined

/**
 * Fetches a building and makes it the displayed one. If another building was requested meanwhile, resolves to undefined
 * and leaves the store unchanged.
 */
export function fetchBuildingById(id: Id): Promise<LocationDataBuilding | undefined> {
  if (newest?.id === id) return newest.promise
  const isNewest = () => newest === thisRequest
  const promise = loadBuilding(id, isNewest).finally(() => {
    if (isNewest()) newest = undefined
  })
  const thisRequest = (newest = { id, promise })
  return promise
}

/** Returns the displayed building if it has this id, and then discards any in-flight request for another building. */
export function keepBuilding(id: Id): LocationDataBuilding | undefined {
  const { building } = useLocationData()
  if (building?.id !== id) return undefined
  if (newest?.id !== id) newest = undefined
  return building
}

async function loadBuilding(id: Id, isNewest: () => boolean): Promise<LocationDataBuilding | undefined> {
  const data = useLocationData()
  const { disableWebsockets, locationDataTimeout } = useUserInfo()
  try {
    const reply = await data.duringRequest(fetchBuildingLocationData(id, locationDataTimeout))
    if (!isNewest()) return
    const building = normalizeLocationData(reply.building, disableWebsockets)
    const modes = reply.visible_modes.filter(mode => !disableWebsockets || mode !== 'room')
    data.replaceBuilding(building, modes)
    return building
  } catch (error) {
    if (isNewest()) throw error
  }
}

/** The campus of the user's building, if there is one. */
export const campusId = (): Id | null => campusIdOf(useCurrentBuilding().data)

/** Fetches the other buildings of the user's campus into the store. */
export async function fetchRelatedBuildings(): Promise<void> {
  const campus = campusId()
  if (!campus) return
  const isNewest = beginCampusRequest()
  const data = useLocationData()
  const { disableWebsockets, locationDataTimeout } = useUserInfo()
  const buildings = await data.duringRequest(fetchLocationData(campus, locationDataTimeout))
  if (isNewest()) data.replaceRelated(buildings.map(building => normalizeLocationData(building, disableWebsockets)))
}

/** Fetches only the building names, for the picker. Never rejects: on failure the list is empty. */
export async function fetchCampusBuildings(campus: Id): Promise<void> {
  useLocationData().buildingsInCampus = await fetchCampus(campus).catch(() => [])
}

/** Maps floor ids to the positioning system's levels, for the whole campus or else for the user's building. */
export function getInfsoftFloorMapping(): Record<Id, number | null | undefined> {
  const related = findBuildingsInCampus(campusId())
  const own = useLocationData().findBuilding(useCurrentBuilding().data.id)
  const floors = (related.length ? related : own ? [own] : []).flatMap(building => building.floors)
  return Object.fromEntries(floors.map(floor => [floor.id, floor.indoor_position_level_id]))
}

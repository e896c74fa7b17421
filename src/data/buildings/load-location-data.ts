import { createRequestGuard } from '../../base/request-guard'
import type { Id } from '../../base/records/common'
import { useCurrentBuilding } from '../place/current-building-store'
import { useUserInfo } from '../user/user-info-store'
import { campusIdOf, findBuildingsInCampus } from './campus'
import { normalizeLocationData, type LocationDataBuilding } from './location-data'
import { fetchBuildingLocationData, fetchCampusBuildings as fetchCampus, fetchLocationData } from './location-data-api'
import { useLocationData } from './location-data-store'

const beginCampusRequest = createRequestGuard()
/** The requests in flight by building id, so that every caller that needs the same building waits for one request. */
const requests = new Map<Id, Promise<LocationDataBuilding>>()
/** Of several buildings in flight, only the one requested last is displayed. */
let requestedId: Id | undefined

/**
 * Fetches a building and makes it the displayed one. If another building was requested meanwhile, resolves to undefined
 * and leaves the store unchanged.
 */
export async function fetchBuildingById(id: Id): Promise<LocationDataBuilding | undefined> {
  requestedId = id
  const request = requests.get(id) ?? loadBuilding(id)
  requests.set(id, request)
  try {
    const building = await request
    return requestedId === id ? building : undefined
  } catch (error) {
    if (requestedId === id) throw error
  }
}

/** Returns the displayed building if it has this id, and then discards any in-flight request for another building. */
export function keepBuilding(id: Id): LocationDataBuilding | undefined {
  const { building } = useLocationData()
  if (building?.id !== id) return undefined
  requestedId = id
  return building
}

async function loadBuilding(id: Id): Promise<LocationDataBuilding> {
  const data = useLocationData()
  const { disableWebsockets, locationDataTimeout } = useUserInfo()
  // A user who changes the building waits for it, however slow the network is.
  const isChange = data.building !== undefined && data.building.id !== id
  const response = fetchBuildingLocationData(id, isChange ? 0 : locationDataTimeout)
  const reply = await data.duringRequest(response).finally(() => requests.delete(id))
  const building = normalizeLocationData(reply.building, disableWebsockets)
  const modes = reply.visible_modes.filter(mode => !disableWebsockets || mode !== 'room')
  if (requestedId === id) data.replaceBuilding(building, modes)
  return building
}

/** The campus of the user's building, if there is one. */
export const campusId = (): Id | null => campusIdOf(useCurrentBuilding().data)

/** Fetches the other buildings of the user's campus into the store. */
export async function fetchRelatedBuildings(): Promise<void> {
  const campus = campusId()
  if (!campus) return
  const isNewest = beginCampusRequest()
  const data = useLocationData()
  const { disableWebsockets } = useUserInfo()
  const buildings = await data.duringRequest(fetchLocationData(campus))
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

import { HttpError, LOAD_TIMEOUT } from '../../base/http'
import { dataWhenAvailable } from '../../base/promises'
import { createRequestGuard } from '../../base/request-guard'
import type { Id, Ms } from '../../base/records/common'
import { useCurrentBuilding } from '../place/current-building-store'
import { useUserInfo } from '../user/user-info-store'
import { BuildingLoad, type LoadOptions } from './building-load'
import { campusIdOf, findBuildingsInCampus } from './campus'
import { normalizeLocationData, type LocationDataBuilding } from './location-data'
import { fetchBuildingLocationData, fetchCampusBuildings as fetchCampus, fetchLocationData } from './location-data-api'
import { useLocationData } from './location-data-store'

/** How long the user waits for the campus, or for a building that has already been loaded with its campus. */
const MAX_WAIT: Ms = 3000
const afterMaxWait = () => new Promise<void>(resolve => setTimeout(resolve, MAX_WAIT))

const beginCampusRequest = createRequestGuard()
/** A request for another building cancels it, so that the store keeps only the last one requested. */
let lastLoad: BuildingLoad | undefined

/**
 * Fetches a building into the store, however slow the network is. If another building is requested meanwhile, resolves
 * to undefined and leaves the store unchanged. If `alternative` settles first, its result counts, and the request ends
 * unless another caller waits for the same building.
 */
export function fetchBuildingById<T = never>(
  id: Id,
  alternative?: Promise<T>,
): Promise<LocationDataBuilding | undefined | T> {
  if (lastLoad?.id !== id || lastLoad.hasEnded) {
    lastLoad?.cancel()
    lastLoad = new BuildingLoad(id, options => loadBuilding(id, options))
  }
  return lastLoad.waitFor(alternative)
}

/** Like `fetchBuildingById`, but rejects if the response takes too long. */
export async function refreshBuilding(id: Id): Promise<void> {
  const timeout = useUserInfo().locationDataTimeout || LOAD_TIMEOUT
  const timedOut = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new HttpError(0, `/location_data/${id}/`)), timeout)
  })
  await fetchBuildingById(id, timedOut)
}

/**
 * Like `fetchBuildingById`, but if the response takes too long, resolves to the data that were loaded with the campus.
 * The store's `building` then stays the one loaded last, although another one is displayed.
 */
export function fetchBuildingOnCampus(id: Id): Promise<LocationDataBuilding | undefined> {
  const loadedWithCampus = afterMaxWait().then(dataWhenAvailable(() => useLocationData().findBuilding(id)))
  return fetchBuildingById(id, loadedWithCampus)
}

/** Whether a caller still waits for this building. */
export const isLoadingBuilding = (id: Id): boolean => lastLoad?.id === id && !lastLoad.hasEnded

/** Sends the request again if callers still wait for its response, which may have been lost with the network. */
export function repeatLostRequest() {
  if (lastLoad && !lastLoad.hasEnded) lastLoad.send()
}

/** Returns the building loaded last if it has this id, and then cancels any load of another building. */
export function keepBuilding(id: Id): LocationDataBuilding | undefined {
  const { building } = useLocationData()
  if (building?.id !== id) return undefined
  if (lastLoad?.id !== id) lastLoad?.cancel()
  return building
}

async function loadBuilding(id: Id, options: LoadOptions): Promise<LocationDataBuilding> {
  const data = useLocationData()
  const { disableWebsockets } = useUserInfo()
  const reply = await data.duringRequest(fetchBuildingLocationData(id, options))
  const building = normalizeLocationData(reply.building, disableWebsockets)
  const modes = reply.visible_modes.filter(mode => !disableWebsockets || mode !== 'room')
  if (!options.signal.aborted) data.replaceBuilding(building, modes)
  return building
}

/** The campus of the user's building, if there is one. */
export const campusId = (): Id | null => campusIdOf(useCurrentBuilding().data)

/** Fetches the other buildings of the user's campus into the store. The loading layer disappears after 3 seconds. */
export async function fetchRelatedBuildings(): Promise<void> {
  const campus = campusId()
  if (!campus) return
  const isNewest = beginCampusRequest()
  const data = useLocationData()
  const { disableWebsockets } = useUserInfo()
  const request = fetchLocationData(campus)
  void data.duringRequest(Promise.race([request.catch(() => {}), afterMaxWait()]))
  const buildings = await request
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

import { createRequestGuard } from '../../base/request-guard'
import type { Id } from '../../base/records/common'
import { useCurrentBuilding } from '../place/current-building-store'
import { useUserInfo } from '../user/user-info-store'
import { normalizeLocationData, type LocationDataBuilding } from './location-data'
import { fetchBuildingLocationData, fetchCampusBuildings as fetchCampus, fetchLocationData } from './location-data-api'
import { useLocationData } from './location-data-store'

const newCampus = createRequestGuard()
let newest: { id: Id; answer: Promise<LocationDataBuilding | undefined> } | undefined

/** Shows a building. It gives nothing, and changes nothing, when another one was asked for meanwhile. */
export function fetchBuildingById(id: Id): Promise<LocationDataBuilding | undefined> {
  if (newest?.id === id) return newest.answer
  const isNewest = () => newest === mine
  const answer = loadBuilding(id, isNewest).finally(() => {
    if (isNewest()) newest = undefined
  })
  const mine = (newest = { id, answer })
  return answer
}

/** The building on show, if it is this one; no other that was asked for before will take its place. */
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
function campusId(): Id | null {
  const { id, isCampus, campusBuildingId } = useCurrentBuilding().data
  return isCampus ? id : campusBuildingId
}

/** Adds what is around: the other buildings of the campus. */
export async function fetchRelatedBuildings(): Promise<void> {
  const campus = campusId()
  if (!campus) return
  const isNewest = newCampus()
  const data = useLocationData()
  const { disableWebsockets, locationDataTimeout } = useUserInfo()
  const buildings = await data.duringRequest(fetchLocationData(campus, locationDataTimeout))
  if (isNewest()) data.replaceRelated(buildings.map(building => normalizeLocationData(building, disableWebsockets)))
}

/** Only the names of the buildings, for choosing one. Never fails: without an answer there are none. */
export async function fetchCampusBuildings(campus: Id): Promise<void> {
  useLocationData().buildingsInCampus = await fetchCampus(campus).catch(() => [])
}

/** Floor id to the level by which the positioning system knows the floor, for the campus or the building alone. */
export function getInfsoftFloorMapping(): Record<Id, number | null | undefined> {
  const { buildings, findBuilding } = useLocationData()
  const campus = campusId()
  const related = Object.values(buildings).filter(building => campus && building.campusBuildingId === campus)
  const own = findBuilding(useCurrentBuilding().data.id)
  const floors = (related.length ? related : own ? [own] : []).flatMap(building => building.floors)
  return Object.fromEntries(floors.map(floor => [floor.id, floor.indoor_position_level_id]))
}

/*
 * Requests location data from the server and checks each reply against schemas that nest from zone
 * to floor to building. The schemas are lenient where a part can be spared: a bad outline or map
 * size is replaced by a default, and the record around it stays. The results are still the
 * server's records, which `load-location-data.ts` normalizes before it stores buildings with
 * floors.
 */
import { custom, fallback, looseObject, optional, record, string } from 'valibot'
import { displayName, id, listOf, parsePartialReply, point } from '../../base/parse-reply'
import { request, type RequestOptions } from '../../base/http'
import type { Id, Polygon } from '../../base/records/common'
import type { LocationBuilding } from '../../base/records/places'

/** Has an outline with at least one point. The points, of which a building has thousands, are not checked. */
export const polygon = custom<Polygon>(shape =>
  Array.isArray((shape as Partial<Polygon> | null)?.coordinates?.[0]?.[0]),
)
/**
 * A missing, null or malformed shape becomes undefined, so the zone stays listed but cannot be
 * found by position.
 */
const zone = looseObject({ zoneID: id, zoneName: displayName, shape: fallback(optional(polygon), undefined) })
/**
 * `locations` holds lists of zones under string keys such as `air`. If it is missing, the floor is
 * kept without zones.
 */
const floor = looseObject({
  id,
  name: string(),
  mapDimensions: fallback(point, { x: 0, y: 0 }),
  locations: fallback(record(string(), listOf(zone)), {}),
  amenities: listOf(looseObject({ id })),
})
const building = looseObject({ id, shortname: string(), spaceConfigs: listOf(looseObject({})), floors: listOf(floor) })
const oneBuilding = looseObject({ building, visible_modes: listOf(string()) })
const manyBuildings = looseObject({ buildings: listOf(building) })
/**
 * Checks only the ids. `looseObject` passes the other fields of `CampusBuilding` through as they
 * came.
 */
const campusBuildings = looseObject({ campus: looseObject({ buildings: listOf(looseObject({ id })) }) })

export interface CampusBuilding {
  id: Id
  shortname: string
  fullname: string
  isCampus: boolean
  campusBuildingId: Id | null
}

export const readBuildings = (reply: unknown) =>
  parsePartialReply<{ buildings: LocationBuilding[] }>(manyBuildings, reply).buildings

export async function fetchLocationData(campus: Id) {
  const path = `/location_data/?campus=${encodeURIComponent(campus)}`
  return readBuildings(await request('json', 'GET', path, { timeout: 0 }))
}

/** Has no timeout: the caller ends a request that takes too long. */
export async function fetchBuildingLocationData(buildingId: Id, options: RequestOptions = {}) {
  // `options` comes last, so that a caller can still set a timeout of its own.
  const reply = await request('json', 'GET', `/location_data/${encodeURIComponent(buildingId)}/`, {
    timeout: 0,
    ...options,
  })
  return parsePartialReply<{ building: LocationBuilding; visible_modes: string[] }>(oneBuilding, reply)
}

export async function fetchCampusBuildings(campus: Id): Promise<CampusBuilding[]> {
  const reply = await request('json', 'GET', `/campus/${encodeURIComponent(campus)}/buildings/`)
  return parsePartialReply<{ campus: { buildings: CampusBuilding[] } }>(campusBuildings, reply).campus.buildings
}

/*
 * Reads a zone's outline and posts a zone as the user's current one. The outline is requested only
 * when the caller has no coordinates, and the point that was sent is returned with the reply.
 */
import { looseObject } from 'valibot'
import { parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { StatusReply } from '../../base/records/comfort'
import type { Id, Polygon, XY } from '../../base/records/common'
import { polygon } from '../buildings/location-data-api'
import { nearCenterOnPolygon } from '../buildings/zone-shape'

/**
 * Encoding keeps a short name such as "A/1" in one path segment, as "A%2F1".
 */
const address = (buildingShortname: string, zoneId: Id) =>
  `/building/${encodeURIComponent(buildingShortname)}/zone/id:${encodeURIComponent(zoneId)}/`

export async function fetchZoneShape(buildingShortname: string, zoneId: Id): Promise<Polygon> {
  const reply = await request('host', 'GET', `${address(buildingShortname, zoneId)}?fields=shape`)
  const shape = looseObject({ location: looseObject({ shape: polygon }) })
  return parseReply(shape, reply).location.shape
}

/** Sets the user's current zone on the server. Without coordinates, uses a point near the zone's centre. */
export async function postZone(buildingShortname: string, zoneId: Id, coordinates?: XY) {
  const coords = coordinates ?? nearCenterOnPolygon(await fetchZoneShape(buildingShortname, zoneId))
  // Only missing coordinates count as generated; a point at 0, 0 is an object and so counts as
  // given.
  const body = { coord_x: coords.x, coord_y: coords.y, coordsGenerated: !coordinates }
  const reply = await request<StatusReply>('host', 'POST', address(buildingShortname, zoneId), { body, json: true })
  return { reply, coords }
}

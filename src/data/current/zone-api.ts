import { looseObject } from 'valibot'
import { parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { StatusReply } from '../../base/records/comfort'
import type { Id, Polygon, XY } from '../../base/records/common'
import { polygon } from '../buildings/location-data-api'

const address = (buildingShortname: string, zoneId: Id) =>
  `/building/${encodeURIComponent(buildingShortname)}/zone/id:${encodeURIComponent(zoneId)}/`

export async function fetchZoneShape(buildingShortname: string, zoneId: Id): Promise<Polygon> {
  const reply = await request('host', 'GET', `${address(buildingShortname, zoneId)}?fields=shape`)
  const shape = looseObject({ location: looseObject({ shape: polygon }) })
  return parseReply(shape, reply).location.shape
}

/** Sets the user's current zone on the server. */
export function postZone(buildingShortname: string, zoneId: Id, { x, y }: XY, coordsGenerated: boolean) {
  const body = { coord_x: x, coord_y: y, coordsGenerated }
  return request<StatusReply>('host', 'POST', address(buildingShortname, zoneId), { body, json: true })
}

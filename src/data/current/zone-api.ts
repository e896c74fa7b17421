import { looseObject } from 'valibot'
import { anyRecord, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { StatusReply } from '../../base/records/comfort'
import type { Id, Polygon, XY } from '../../base/records/common'

const address = (buildingShortname: string, zoneId: Id) =>
  `/building/${encodeURIComponent(buildingShortname)}/zone/id:${encodeURIComponent(zoneId)}/`

export async function fetchZoneShape(buildingShortname: string, zoneId: Id): Promise<Polygon> {
  const reply = await request('host', 'GET', `${address(buildingShortname, zoneId)}?fields=shape`)
  const shape = looseObject({ location: looseObject({ shape: anyRecord }) })
  return parseReply<{ location: { shape: Polygon } }>(shape, reply).location.shape
}

/** Makes it the zone in which the user sits. */
export function postZone(buildingShortname: string, zoneId: Id, { x, y }: XY, coordsGenerated: boolean) {
  const body = { coord_x: x, coord_y: y, coordsGenerated }
  return request<StatusReply>('host', 'POST', address(buildingShortname, zoneId), { body, json: true })
}

import { looseObject } from 'valibot'
import { request } from '../../base/http'
import { id, parseReply } from '../../base/parse-reply'
import type { Id } from '../../base/records/common'

/** Fetches the id of the building that a floor belongs to. */
export async function fetchFloorBuildingId(floorId: Id): Promise<Id> {
  const reply = await request('json', 'GET', `/floor/${encodeURIComponent(floorId)}/building/`)
  return parseReply(looseObject({ buildingId: id }), reply).buildingId
}

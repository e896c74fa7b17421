import { array, fallback, looseObject, number, pipe, string, transform, unknown } from 'valibot'
import { anyRecord, id, listOf, parsePartialReply, parseReply, withoutNulls } from '../../base/parse-reply'
import { LOAD_TIMEOUT, request } from '../../base/http'
import type { Id } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'

const floor = looseObject({ id, name: string() })
const building = looseObject({
  id,
  // Servers send the floors as a list or by id.
  floors: fallback(
    pipe(
      unknown(),
      transform(floors => parseReply(listOf(floor), Object.values(floors ?? {}))),
      transform(floors => Object.fromEntries(floors.map(each => [String(each.id), each]))),
    ),
    {},
  ),
  nonWorkingDays: fallback(array(number()), []),
  portfolio: fallback(anyRecord, {}),
})

const address = (buildingId: Id) => {
  if (!buildingId) throw new Error('invalid id')
  return `/building/${encodeURIComponent(buildingId)}/`
}

export const buildingApi = {
  async fetch(buildingId: Id): Promise<Partial<BuildingRecord>> {
    return withoutNulls(
      parsePartialReply<Partial<BuildingRecord>>(building, await request('json', 'GET', address(buildingId))),
    )
  },
  /** Sets the user's current building on the server. Pages wait for the move, so it ends without a response too. */
  async set(buildingId: Id): Promise<void> {
    await request('json', 'POST', address(buildingId), { timeout: LOAD_TIMEOUT })
  },
}

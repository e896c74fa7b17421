import { array, fallback, looseObject, number, pipe, record, string, transform, union } from 'valibot'
import { anyRecord, id, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { Id } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'

const floor = looseObject({ id, name: string() })
const building = looseObject({
  id,
  floors: fallback(
    union([
      record(string(), floor),
      pipe(
        array(floor),
        transform(floors => Object.fromEntries(floors.map(each => [String(each.id), each]))),
      ),
    ]),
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
    return parseReply(building, await request('json', 'GET', address(buildingId)))
  },
  /** Makes it the user's building. */
  async set(buildingId: Id): Promise<void> {
    await request('json', 'POST', address(buildingId))
  },
}

import { fallback, looseObject, nullish } from 'valibot'
import { id, read } from '../../base/boundary'
import { LOAD_TIMEOUT, request } from '../../base/http'
import type { WhereamiReply } from '../../base/records/places'

const whereami = looseObject({ lastBuildingId: fallback(nullish(id), ''), lastZoneId: fallback(nullish(id), '') })

/** Asked again and again, so one answer that never comes must not hold up the next question. */
export async function fetchWhereami(): Promise<WhereamiReply> {
  return read(whereami, await request('json', 'GET', '/whereami/', { timeout: LOAD_TIMEOUT }))
}

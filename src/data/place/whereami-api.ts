/*
 * Asks the server for the user's last building and zone, replacing an id that does not parse with
 * an empty one.
 */
import { fallback, looseObject } from 'valibot'
import { id, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { WhereamiReply } from '../../base/records/places'

const whereami = looseObject({ lastBuildingId: fallback(id, ''), lastZoneId: fallback(id, '') })

export async function fetchWhereami(): Promise<WhereamiReply> {
  return parseReply(whereami, await request('json', 'GET', '/whereami/'))
}

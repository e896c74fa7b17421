/*
 * Reads a floor's neighborhoods, and the room and desk counts of one neighborhood, over HTTP. Both
 * replies are checked against a schema before callers see them.
 */
import { looseObject, number } from 'valibot'
import { id, listOf, parsePartialReply, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { Id, Ms } from '../../base/records/common'
import type { Neighborhood } from '../../base/records/map'
import { encode } from '../place/tiles-path'

interface Counts {
  availability: { available: number; total: number }
}
/** The number of available rooms and desks in a neighborhood. */
export interface NeighborhoodAvailability {
  rooms: Counts
  desks: Counts
}

const counts = looseObject({ availability: looseObject({ available: number(), total: number() }) })

export const neighborhoodsApi = {
  async getFloor(buildingShortname: string, floorName: string): Promise<Neighborhood[]> {
    // Names can contain reserved characters, so each is encoded as a single path segment.
    const [building, floor] = [buildingShortname, floorName].map(encode)
    const reply = await request('json', 'GET', `/building/${building}/floor/${floor}/neighborhoods/`)
    // Only `id` is checked here; other fields, such as `color`, pass through as the server sent
    // them.
    return parsePartialReply<Neighborhood[]>(listOf(looseObject({ id })), reply)
  },
  /** `time` defaults to now. */
  async getAvailability(neighborhoodId: Id, time?: Ms): Promise<NeighborhoodAvailability> {
    // `URLSearchParams` escapes the id, so `n&1` is sent as `n%261`. A `time` of 0 counts as
    // omitted.
    const query = new URLSearchParams({ neighborhood: neighborhoodId, ...(time ? { time: String(time) } : {}) })
    const reply = await request('json', 'GET', `/neighborhood/availability/?${query}`)
    return parseReply(looseObject({ rooms: counts, desks: counts }), reply)
  },
}

/*
 * Answers searches for places and people with GET requests under /v1/search. Groups of parameters
 * are joined in order into one query string, and the records of the reply pass a valibot schema
 * that evens out their id fields. The two search methods then nest the hits and count amenity
 * categories, whereas getObject takes the first record as it is. The current building and floor
 * are read from their stores during the call, so the same request can lead to another address
 * after the user moves.
 */
import { looseObject, pipe, string, transform } from 'valibot'
import { id, listOf, parsePartialReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import { useCurrentBuilding } from '../place/current-building-store'
import { useCurrentFloor } from '../location/current-location-store'
import { nestInCampus } from './hits'
import type { Pairs, SearchBackEnd, SearchHitRecord, SearchRequest, SearchResult } from './search-back-end'

type RawHit = Record<string, unknown> & { hitType: string }

/** Normalizes the id fields, which the server sends under varying names. */
function transformHit(hit: RawHit): object {
  const id = hit['id'] ?? hit['obfuscatedId']
  const building = hit['building'] ?? hit['buildingId']
  const floor = hit['floor'] ?? hit['floorId']
  // A building gets no building or floor key, and a floor gets no floor key, so that no undefined
  // fields are added to them.
  if (hit.hitType === 'building') return { ...hit, id }
  return hit.hitType === 'floor' ? { ...hit, id, building } : { ...hit, id, building, floor }
}
const place = pipe(looseObject({ hitType: string() }), transform(transformHit), looseObject({ id }))
const results = looseObject({ results: listOf(place) })

/** Parameter names may repeat; parameters without a value are omitted. */
async function find(filter: string, parameters: readonly Pairs[]): Promise<SearchHitRecord[]> {
  // The test is for truthiness, so 0 and an empty string are dropped as well as null. An array
  // becomes one comma-separated value.
  const query = parameters
    .flatMap(pairs => Object.entries(pairs))
    .flatMap(([name, value]) => (value ? [`&${name}=${encodeURIComponent(String(value))}`] : []))
  const path = `/v1/search${filter && `/${encodeURIComponent(filter)}`}?combineResults=true${query.join('')}`
  return parsePartialReply<{ results: SearchHitRecord[] }>(results, await request('json', 'GET', path)).results
}

function getAmenityCategories(hits: readonly SearchHitRecord[]): Record<string, number> {
  const counts = new Map<string, number>()
  for (const { category } of hits) if (category) counts.set(category, (counts.get(category) ?? 0) + 1)
  return Object.fromEntries(counts)
}

async function makeRequestAndProcess(filter: string, ...parameters: Pairs[]): Promise<SearchResult> {
  const hits = await find(filter, parameters)
  // Categories are counted in the flat list from find, not in the nested one: two hits with Food
  // and one without a category give { Food: 2 }.
  return { hits: nestInCampus(hits), facets: { category: filter === 'amenities' ? getAmenityCategories(hits) : {} } }
}

/** Restricts results to the campus or building of the route's other end. */
function reachable({ directionsView, otherEnd }: SearchRequest): Pairs {
  if (!directionsView) return {}
  // If the other end is unknown, building is undefined and find drops it, which leaves just
  // directionsEnabled=1.
  const { campusBuilding, building } = otherEnd ?? {}
  return {
    directionsEnabled: 1,
    ...(campusBuilding ? { campus_building_id: campusBuilding } : { building_id: building }),
  }
}

function within(filter: string, { subfilters, refinedFilters, directionsView }: SearchRequest): Pairs {
  // Directions browse other buildings without moving the user there.
  const building_id = (directionsView && useCurrentFloor().data?.buildingId) || useCurrentBuilding().data.id
  if (filter === 'floors') return { building_id }
  // In the directions view, reachable has already named the other end's building, so the user's
  // own is left out.
  if (filter === 'amenities') return { category: refinedFilters?.category, ...(directionsView ? {} : { building_id }) }
  if (!['rooms', 'desks', 'locations'].includes(filter)) return {}
  const { floorSelected, capacity } = subfilters
  // A capacity of 'All' leaves both bounds undefined, and { max: 8 } sends capacity_max=8 alone.
  const { min, max } = typeof capacity === 'object' ? capacity : {}
  // An empty choice falls back to the current floor, but 'All' is truthy and is sent as it stands.
  return { floor_id: floorSelected || useCurrentFloor().id, capacity_min: min, capacity_max: max }
}

/** The building server's own search. Filtering and sorting happen on the server. */
export const OnPremSearchApi: SearchBackEnd = {
  async getObject({ filter, id }) {
    return (await find(filter, [{ obfuscated_id: id }]))[0] ?? null
  },

  search: ({ filter, keyValuePairs = {}, assignmentPairs = {} }) =>
    makeRequestAndProcess(filter, keyValuePairs, assignmentPairs),

  searchLC(request) {
    // The URL may spell the filter as 'Rooms', while within compares lower-case names. The
    // server's path for coworkers is users.
    const kind = request.filter.toLowerCase()
    const filter = kind === 'coworkers' ? 'users' : kind
    return makeRequestAndProcess(filter, { query: request.query }, reachable(request), within(filter, request))
  },
}

/*
 * Exercises the hosted search fake over HTTP, the way a search client would call it. One demo
 * server with a set clock serves the whole file, and `control` changes its bookings directly.
 * `send` builds the raw request and returns the raw response for status checks, while `query`
 * builds on it and parses the hits. Because the server is shared, a booking made in one test is
 * still there in the tests that follow.
 */
import { expect, test } from 'vitest'
import type { IndexRecord } from '../../src/base/records/search'
import { sendRequest, openDemo } from '../test-client'

const { url, control } = await openDemo({ now: '2026-12-21T09:00:00Z' })

const APPLICATION = { 'content-type': 'application/json; charset=UTF-8', 'x-algolia-application-id': 'BIRCHDEMO' }
const KEY = 'birch-search-only'

/**
 * The search parameters travel as a URL-encoded string inside the JSON body, next to the key.
 * Encoding each value keeps the quotes, spaces and `=` signs of a filter intact.
 */
async function send(parameters: Record<string, string>, apiKey = KEY) {
  const params = Object.entries(parameters).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  const body = JSON.stringify({ params: params.join('&'), apiKey })
  return sendRequest(url, '/1/indexes/birch/query', { method: 'POST', headers: APPLICATION, body })
}
/**
 * The page size is raised because the server returns 20 hits by default, which would cut off the
 * ranges of a floor.
 */
const query = async (parameters: Record<string, string>) =>
  JSON.parse((await send({ hitsPerPage: '1000', ...parameters })).text) as {
    hits: IndexRecord[]
    facets?: Record<string, Record<string, number>>
  }

// `null` stands for a 400 response. Attribute names are case-sensitive and must be known, so
// `searchgroup` and `name` fail, while values such as "germany" match in any case. The last row
// has an escaped quote: it is valid and simply finds nothing.
test.each([
  ['searchGroup:"Room" AND floor:"fhq3" AND NOT isParent=0 AND capacity>=10', 'Fir 3, Fig 3, Ivy 3'],
  ['id:"b-hq" AND directionsEnabled=1 AND NOT isParent=0', 'Birch House'],
  ['searchgroup:"Room"', null],
  [
    'searchGroup:"Building" AND (campusBuilding:"b-park" OR building:"b-x") AND country:"germany" AND NOT id:b-hq',
    'Birch Park, Birch Works, Birch Pavilion',
  ],
  ['objectID:o-d-hq-3-17 OR objectID:o-d-hq-3-18', '3.017, 3.018'],
  [
    'searchGroup:"User" AND organization:"org-birch" AND workspaceShared=1 AND bookedDesks.start >= 0 AND myDesk.floorId:"fhq3" AND firstAidAssistant=1',
    'Cem Fink',
  ],
  ['name:"Oak 3"', null],
  ['searchGroup:"Room" AND', null],
  ['(searchGroup:"Room"', null],
  ['floor:"a\\"b"', ''],
])('%s finds %s', async (filters, names) => {
  if (names === null) expect((await send({ filters })).status).toBe(400)
  else expect((await query({ filters })).hits.map(({ name }) => name).join(', ')).toBe(names)
})

test('filters by query text, ranks by optional filters and counts facets', async () => {
  const filters = 'NOT isParent=0 AND NOT searchGroup:"User"'
  const found = await query({
    query: 'co',
    filters,
    optionalFilters: 'building:b-works,floor:fworks2',
    facets: 'category,floorDisplay',
  })
  // Both `NOT` conditions hold for each hit, which makes 20 points. Each optional filter adds one:
  // the amenity on floor fworks2 gets 22, the others in b-works 21, and the one in b-hq 20.
  expect(found.hits.slice(0, 4).map(({ id }) => id)).toEqual(['a-works-2-1', 'a-works-1-1', 'a-works-3-1', 'a-hq-1-1'])
  // Facets count all matches, not just the four compared above. No record has a `floorDisplay`
  // text, so its counts are empty.
  expect(found.facets).toEqual({ category: { 'Food and Drink': 15 }, floorDisplay: {} })
})

test('ranks a free range that covers the whole window first, and splits a range at a booking', async () => {
  const at = (time: string) => Date.parse(`2026-12-${time}:00Z`) / 1000
  const free = async () => {
    // The conditions are joined with `OR`, so a range that meets both scores higher than one that
    // meets a single condition. 10:45 is the last quarter of an hour before 11:00.
    const window = `(availabilityRangeStart<=${at('22T09:00')} OR availabilityRangeEnd>=${at('22T10:45')})`
    const { hits } = await query({ filters: `searchGroup:"DeskAvailability" AND floor:"fworks1" AND ${window}` })
    const own = hits.filter(({ parentID }) => parentID === 'o-d-works-1-98')
    return own.map(({ availabilityRangeStart, availabilityRangeEnd }) => [availabilityRangeStart, availabilityRangeEnd])
  }
  const [today, tomorrow] = [
    [at('21T07:00'), at('21T18:45')],
    [at('22T07:00'), at('22T18:45')],
  ]
  // Tomorrow's range meets both window conditions and today's only the first, so tomorrow leads
  // although it was built later.
  expect(await free()).toEqual([tomorrow, today])
  control.book('dan', 'd-works-1-98', '2026-12-22T09:00:00Z', '2026-12-22T11:00:00Z')
  // After the booking, each of the three ranges meets one window condition. The scores are equal,
  // and the order in which the ranges were built remains. This also needs the cached floor to be
  // rebuilt after the booking.
  expect(await free()).toEqual([today, [at('22T07:00'), at('22T08:45')], [at('22T11:00'), at('22T18:45')]])
})

test('the free ranges of rooms can be filtered by capacity, campus and directions', async () => {
  const rooms = async (more: string) => {
    const { hits } = await query({ filters: `searchGroup:"RoomAvailability" AND floor:"fhq3" AND ${more}` })
    // A room has a record for each free range, so a set reduces the hits to the distinct
    // capacities.
    return new Set(hits.map(({ capacity }) => capacity))
  }
  expect(await rooms('capacity>=3 AND capacity<=4 AND directionsEnabled=1')).toEqual(new Set([4]))
  expect(await rooms('campusBuilding:"nowhere"')).toEqual(new Set())
})

test('rejects a wrong API key with 403, and an unknown record with 404', async () => {
  expect((await send({}, 'guessed')).status).toBe(403)
  // Here the key goes in a header, whereas a query carries it in the body.
  const record = (id: string, key: string) =>
    sendRequest(url, `/1/indexes/birch/${id}`, { headers: { ...APPLICATION, 'x-algolia-api-key': key } })
  expect(JSON.parse((await record('o-d-hq-3-17', KEY)).text)).toMatchObject({ id: 'd-hq-3-17', name: '3.017' })
  expect((await record('o-d-hq-3-17', 'guessed')).status).toBe(403)
  expect((await record('o-d-hq-3-999', KEY)).status).toBe(404)
})

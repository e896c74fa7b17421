// @vitest-environment jsdom
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, expect, test, vi } from 'vitest'
import { createDemoServer } from '../demo/server'
import { as } from '../demo/test-client'
import { http } from '../src/base/http'
import type { WhoamiReply } from '../src/base/records/session'
import { settings } from '../src/base/settings'
import { useCurrentBuilding } from '../src/data/place/current-building-store'
import { useWhereami } from '../src/data/place/whereami-store'
import { searchApi } from '../src/data/search/search-api'
import type { SearchHitRecord, SearchRequest } from '../src/data/search/search-back-end'
import { useSearch } from '../src/data/search/search-store'
import { useTime } from '../src/data/time-store'
import { replaceUserInfo } from '../src/data/user/user-info'

const NOW = '2026-12-21T09:00:00Z'
const { url, control, close } = await createDemoServer({ now: NOW })
afterAll(close)
http.server = url
Object.assign(settings, { searchIndexURL: url })

/**
 * Saved before the stub takes its place; the stub would otherwise call itself without end.
 */
const realFetch = globalThis.fetch
/**
 * The stub reads this variable at each call, so once `signIn` assigns it, later requests carry the
 * new user's session.
 */
let cookies = {}
/** As in a browser: the index gets no cookies. */
vi.stubGlobal('fetch', (address: string, options: RequestInit = {}) => {
  const cookieHeaders = options.credentials === 'omit' ? {} : cookies
  return realFetch(address, {
    ...options,
    headers: { ...(options.headers as Record<string, string>), ...cookieHeaders },
  })
})
const fetchJson = async (path: string) => (await fetch(url + path)).json() as Promise<object>

/** Ada uses the on-premises search and Bo uses the hosted index. Both are in Birch House. */
async function signIn(name: 'ada' | 'bo') {
  // The order matters: the cookies decide whose data `fetchJson` gets, a fresh Pinia must be
  // active before a store is used, and `searchApi` is asked last, when the user info and the
  // building are in place.
  cookies = as(control.session(name))
  setActivePinia(createPinia())
  useTime().now = Date.parse(NOW)
  replaceUserInfo((await fetchJson('/whoami')) as WhoamiReply)
  useCurrentBuilding().replace(await fetchJson('/building/b-hq/'))
  useWhereami().lastBuildingId = 'b-hq'
  return searchApi()!
}

/**
 * Also puts the filter into the search store, so it needs the Pinia that `signIn` activates. The
 * fields of `request` are spread last and win over the defaults.
 */
function buildRequest(filter: string, request: Partial<SearchRequest> = {}): SearchRequest {
  useSearch().replaceParams({ filter })
  return { filter, subfilters: {}, ...request }
}
/**
 * Calls itself for nested hits: a campus with two buildings becomes `Campus (A, B)`.
 */
const nameOf = ({ name = '', buildings }: SearchHitRecord): string =>
  buildings ? `${name} (${buildings.map(nameOf).join(', ')})` : name

// The requests are functions because building one writes to a store, which must wait for `signIn`.
// Names are joined in the order of the hits, so the rows check that order too. In the coworkers
// row, `filter` is replaced after the spread: the store holds `rooms` while the request says
// `coworkers`.
test.each<[string, () => SearchRequest, string]>([
  [
    'rooms by capacity',
    () =>
      buildRequest('rooms', {
        refinedFilters: { searchGroup: 'Room', floor: 'fhq3' },
        subfilters: { floorSelected: 'fhq3', capacity: { min: 10, max: 12 } },
      }),
    'Fir 3, Ivy 3',
  ],
  [
    'buildings under their campus',
    () => buildRequest('buildings', { refinedFilters: { searchGroup: 'Building' } }),
    'Birch Park (Birch House, Birch Works, Birch Pavilion), Harbor Point',
  ],
  ['a name with special characters', () => buildRequest('', { query: 'oak hall & garden #1' }), 'Oak Hall & Garden #1'],
  ['no people in a search for places', () => buildRequest('', { query: 'bo reed' }), ''],
  [
    'people while the search panel has another filter',
    () => ({
      ...buildRequest('rooms', {
        query: 'bo reed',
        refinedFilters: { searchGroup: 'User' },
        fromCoworkersDialog: true,
      }),
      filter: 'coworkers',
    }),
    'Bo Reed',
  ],
  [
    'nothing for a category that tries to inject a filter',
    () => buildRequest('amenities', { refinedFilters: { searchGroup: 'Amenity', category: 'Food" OR id:"a-hq-1-1' } }),
    '',
  ],
])('both search back ends find %s', async (_what, request, names) => {
  for (const name of ['ada', 'bo'] as const) {
    const api = await signIn(name)
    // The name passed to `expect` shows which user's back end failed.
    expect((await api.searchLC(request())).hits.map(nameOf).join(', '), name).toBe(names)
  }
})

test('coworker search returns only users who share their location, regardless of the panel’s filter', async () => {
  const api = await signIn('bo')
  const find = async (query: string) => {
    const request = buildRequest('rooms', { query, refinedFilters: { searchGroup: 'User' }, fromCoworkersDialog: true })
    return (await api.searchLC({ ...request, filter: 'coworkers' })).hits.map(nameOf)
  }
  // The same kind of request finds one user and not the other, so the empty list does not come
  // from a filter that blocks all people.
  expect([await find('ada moss'), await find('eve lund')]).toEqual([['Ada Moss'], []])
})

test('both search back ends fetch a single object and return amenity facets', async () => {
  for (const name of ['ada', 'bo'] as const) {
    const api = await signIn(name)
    const desk = { filter: 'desks', id: 'd-hq-3-17', algoliaObjectId: 'o-d-hq-3-17' } as const
    expect(await api.getObject(desk)).toMatchObject({ id: 'd-hq-3-17', hitType: 'desk', building: 'b-hq' })
    const amenities = await api.searchLC(buildRequest('amenities', { query: 'coffee' }))
    expect(Object.keys(amenities.facets.category)).toEqual(['Food and Drink'])
  }
})

test('desks that are booked for all of the chosen hours are not found', async () => {
  const api = await signIn('bo')
  control.book('dan', 'd-works-1-98', '2026-12-22T09:00:00Z', '2026-12-22T11:00:00Z')
  const isFree = async (start: string, end: string) => {
    // `Date.parse` gives milliseconds and the request takes seconds: `09:00` becomes 1797930000.
    const at = (time: string) => Date.parse(`2026-12-22T${time}:00Z`) / 1000
    const request = buildRequest('desks', {
      refinedFilters: { searchGroup: 'Desk', floor: 'fworks1' },
      subfilters: { startTime: at(start), endTime: at(end) },
    })
    return (await api.searchLC(request)).hits.some(({ id }) => id === 'd-works-1-98')
  }
  // The first range equals the booking. The second starts at 11:00, just when the booking ends,
  // and touching it does not count as booked. The `true` also shows that the floor filter lets
  // this desk through.
  expect([await isFree('09:00', '11:00'), await isFree('11:00', '12:00')]).toEqual([false, true])
})

test('the hosted search rejects without an API key, and on an error response', async () => {
  const api = await signIn('bo')
  // Leaves no field but `on_prem_search`, so the search finds no key.
  replaceUserInfo({ on_prem_search: false } as WhoamiReply)
  await expect(api.search({ filter: 'buildings' })).rejects.toThrow()
  control.reply({ path: '/1/*', status: 503 })
  // Signing in again restores the user info replaced above; otherwise the missing key would cause
  // the rejection and the 503 would go untested.
  await expect((await signIn('bo')).search({ filter: 'buildings' })).rejects.toMatchObject({ status: 503 })
})

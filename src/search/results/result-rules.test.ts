import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import type { SearchBackEnd, SearchHitRecord } from '../../data/search/search-back-end'
import { fetchResults } from './fetch-results'
import { narrowHits } from './narrow-hits'
import { toSearchRequest, type SearchCriteria } from './search-request'
import { sortHits } from './sort-hits'

type Case = Partial<SearchCriteria>
const criteria = (changes: Case): SearchCriteria => ({
  term: '',
  filter: '',
  category: '',
  subfilters: {},
  buildingId: 'hq',
  floorId: 'f3',
  ...changes,
})
const hits = (members: Record<string, object>) =>
  Object.entries(members).map(([id, rest]) => ({ id, name: id, ...rest }) as SearchHitRecord)
const ids = (list: SearchHitRecord[]) => list.map(({ id }) => id).join(' ')

test.each<[Case, object]>([
  [{ term: 'oak' }, {}],
  [{ filter: 'floors' }, { searchGroup: 'Floor', building: 'hq' }],
  [{ filter: 'locations' }, { searchGroup: 'Location', floor: 'f3' }],
  [
    { filter: 'rooms', subfilters: { floorSelected: 'f5' } },
    { searchGroup: 'Room', floor: 'f5' },
  ],
  [
    { filter: 'desks', subfilters: { floorSelected: 'All' } },
    { searchGroup: 'Desk', building: 'hq' },
  ],
  [{ filter: 'coworkers', subfilters: { floorSelected: 'f5' } }, { searchGroup: 'User' }],
  [
    { filter: 'amenities', category: 'Food & Drink' },
    { searchGroup: 'Amenity', category: 'Food & Drink' },
  ],
])('the criteria %j send the refined filters %j', (given, refinedFilters) => {
  expect(toSearchRequest(criteria(given)).refinedFilters).toEqual(refinedFilters)
})

test('"Other Countries" and "Other Cities" are not sent', () => {
  const subfilters = { country: 'Other Countries', city: 'Other Cities' }
  expect(toSearchRequest(criteria({ filter: 'buildings', subfilters })).subfilters).toEqual({})
})

const mixed = hits({
  a: { neighborhood: 'n1', floor: 'f3', building: 'hq', firstAidAssistant: true, country: 'Germany' },
  b: { neighborhood: null, floor: 'f5', building: 'hq', ehsResponder: true, city: 'Oslo' },
  c: { neighborhood: 'n2', floor: 'x1', building: 'works' },
  bare: {},
})
test.each<[Case, string]>([
  [{ filter: 'desks', subfilters: { neighborhood: 'n1' } }, 'a bare'],
  [{ filter: 'rooms', subfilters: { neighborhood: 'All' } }, 'a b c bare'],
  [{ filter: 'neighborhoods', subfilters: { floorSelected: 'f5' } }, 'b bare'],
  [{ filter: 'neighborhoods', subfilters: { floorSelected: 'All' } }, 'a b bare'],
  [{ filter: 'coworkers', subfilters: { onlyFirstAidAssistants: true } }, 'a'],
  [{ filter: 'coworkers', subfilters: { onlyEhsResponders: true } }, 'b'],
  [{ filter: 'buildings', subfilters: { country: 'Other Countries', city: 'Other Cities' } }, 'c bare'],
])('the criteria %j keep the hits "%s"', (given, expected) => {
  expect(ids(narrowHits(mixed, criteria(given)))).toBe(expected)
})

const places = hits({
  far: { building: 'works', floor: 'x1' },
  p10: { building: 'hq', floor: 'f5', hitType: 'amenity' },
  p9: { building: 'hq', floor: 'f5' },
  here: { building: 'hq', floor: 'f3' },
  recent: { building: 'works' },
  saved: { building: 'works' },
})
test.each<[Case, string]>([
  [{ term: 'x', filter: 'rooms' }, 'here p10 p9 far recent saved'],
  [{ filter: 'floors' }, 'far here p9 p10 recent saved'],
  [{ filter: 'locations' }, 'saved recent p10 far here p9'],
  [{ filter: 'desks' }, 'saved recent p9 far here p10'],
  [{ filter: 'neighborhoods' }, 'saved recent here p9 p10 far'],
])('the criteria %j order the hits as "%s"', (given, expected) => {
  const ranking = {
    favoritesIds: new Set(['saved']),
    recentsIds: new Set(['recent', 'saved']),
    availabilityOrder: ({ id }: SearchHitRecord) => (id === 'p9' ? 2 : 5),
  }
  expect(ids(sortHits(places, criteria(given), ranking))).toBe(expected)
})

test.each([
  ['3.017', '3.017', 0],
  [undefined, 'From the desk hit', 1],
])('a coworker’s booking of a desk named %s shows "%s" after %i desk queries', async (name, shown, queries) => {
  setActivePinia(createPinia())
  const found = (members: Record<string, object>) => Promise.resolve({ hits: hits(members), facets: { category: {} } })
  const search = vi.fn(() => found({ d1: { visname: 'From the desk hit' } }))
  const searchLC = () => found({ u1: { hitType: 'user', bookedDesks: [{ end: Infinity, desk: { id: 'd1', name } }] } })
  const result = await fetchResults({ search, searchLC } as unknown as SearchBackEnd, criteria({ filter: 'coworkers' }))
  expect([result.hits[0]?.bookedDesks?.[0]?.desk.name, search.mock.calls.length]).toEqual([shown, queries])
})

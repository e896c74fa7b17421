import { expect, test } from 'vitest'
import { combineSearchResults, nestInCampus } from './hits'
import type { SearchHitRecord } from './search-back-end'

const hit = (id: string, campusBuilding: string | null, hitType = 'building') =>
  ({ id, campusBuilding, hitType }) as SearchHitRecord

test('a building stands under its campus only where both were found', () => {
  const found = [hit('b1', 'c1'), hit('r1', 'c1', 'room'), hit('c1', 'c1'), hit('b2', 'c2'), hit('b3', null)]
  const nested = nestInCampus(found).map(({ id, hitType, buildings }) => [id, hitType, buildings?.map(({ id }) => id)])
  expect(nested).toEqual([
    ['r1', 'room', undefined],
    ['c1', 'campus', ['b1']],
    ['b2', 'building', undefined],
    ['b3', 'building', undefined],
  ])
})

test('of two answers, the later one counts', () => {
  const answer = (id: string, category: Record<string, number>) => ({ hits: [hit(id, null)], facets: { category } })
  expect(combineSearchResults([answer('b1', { Food: 2, Health: 1 }), answer('b2', { Food: 5 })])).toEqual({
    hits: [hit('b1', null), hit('b2', null)],
    facets: { category: { Food: 5, Health: 1 } },
  })
  expect(combineSearchResults([])).toEqual({ hits: [], facets: { category: {} } })
})

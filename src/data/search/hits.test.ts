/*
 * Checks how search hits are grouped under a campus and how several results are merged into one,
 * using small records with only the fields that matter.
 */
import { expect, test } from 'vitest'
import { combineSearchResults, nestInCampus } from './hits'
import type { SearchHitRecord } from './search-back-end'

const hit = (id: string, campusBuilding: string | null, hitType = 'building') =>
  ({ id, campusBuilding, hitType }) as SearchHitRecord

test('nests a building under its campus only if both are in the results', () => {
  // c1 names itself as its campus, which marks it as one, so b1 moves into it. Room r1 stays
  // separate although it has the same campus, and b2 stays because c2 was not found.
  const found = [hit('b1', 'c1'), hit('r1', 'c1', 'room'), hit('c1', 'c1'), hit('b2', 'c2'), hit('b3', null)]
  const nested = nestInCampus(found).map(({ id, hitType, buildings }) => [id, hitType, buildings?.map(({ id }) => id)])
  expect(nested).toEqual([
    ['r1', 'room', undefined],
    ['c1', 'campus', ['b1']],
    ['b2', 'building', undefined],
    ['b3', 'building', undefined],
  ])
})

test('concatenates hits and keeps the later count for a repeated category', () => {
  const result = (id: string, category: Record<string, number>) => ({ hits: [hit(id, null)], facets: { category } })
  expect(combineSearchResults([result('b1', { Food: 2, Health: 1 }), result('b2', { Food: 5 })])).toEqual({
    hits: [hit('b1', null), hit('b2', null)],
    facets: { category: { Food: 5, Health: 1 } },
  })
  // Merging nothing must still give an empty list and an empty count table.
  expect(combineSearchResults([])).toEqual({ hits: [], facets: { category: {} } })
})

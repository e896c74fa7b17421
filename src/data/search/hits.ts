import type { SearchHitRecord, SearchResult } from './search-back-end'

/** Nests buildings under their campus if the campus is also among the hits. */
export function nestInCampus(hits: readonly SearchHitRecord[]): SearchHitRecord[] {
  const campuses = new Map(
    hits
      .filter(({ id, campusBuilding }) => id === campusBuilding)
      .map(hit => [hit.id, { ...hit, hitType: 'campus' as const, buildings: [] as SearchHitRecord[] }]),
  )
  return hits.flatMap(hit => {
    const campus = campuses.get(hit.campusBuilding ?? '')
    if (campus?.id === hit.id) return [campus]
    if (!campus || hit.hitType !== 'building') return [hit]
    campus.buildings.push(hit)
    return []
  })
}

/** If several results count the same category, the last count wins. */
export const combineSearchResults = (results: readonly SearchResult[]): SearchResult => ({
  hits: results.flatMap(({ hits }) => hits),
  facets: { category: Object.assign({}, ...results.map(({ facets }) => facets.category)) as Record<string, number> },
})

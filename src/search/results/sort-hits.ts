import type { Id } from '../../base/records/common'
import { naturalCompare } from '../../base/utils/string-utils'
import type { SearchHitRecord as Hit } from '../../data/search/search-back-end'
import { compareCoworkers } from '../coworkers/coworker-rules'
import { nameOf } from '../hits/hit'
import type { SearchCriteria } from './search-request'

export interface Ranking {
  favoritesIds: ReadonlySet<Id>
  recentsIds: ReadonlySet<Id>
  availabilityOrder: (hit: Hit) => number
}
type Criteria = Pick<SearchCriteria, 'term' | 'filter' | 'buildingId' | 'floorId'>
type Comparator = (a: Hit, b: Hit) => number

/** Ranks each hit only once, because a rank may read live data. Lower ranks come first. */
function byRank(hits: readonly Hit[], rankOf: (hit: Hit) => number): Comparator {
  const ranks = new Map(hits.map(hit => [hit, rankOf(hit)]))
  return (a, b) => ranks.get(a)! - ranks.get(b)!
}

const byDisplayName: Comparator = (a, b) => naturalCompare(nameOf(a), nameOf(b))

function comparatorsFor(hits: readonly Hit[], criteria: Criteria, ranking: Ranking): Comparator[] {
  const { term, filter, buildingId, floorId } = criteria
  const { favoritesIds, recentsIds, availabilityOrder } = ranking
  const byFavorite = byRank(hits, ({ id }) => (favoritesIds.has(id) ? 0 : recentsIds.has(id) ? 1 : 2))
  const byLocation = byRank(hits, hit => (floorId && hit.floor === floorId ? 0 : hit.building === buildingId ? 1 : 2))

  if (term) return [byLocation]
  switch (filter) {
    case 'buildings':
    case 'floors':
      return [(a, b) => naturalCompare(a.name ?? '', b.name ?? '')]
    case 'locations':
      return [byFavorite, byRank(hits, hit => (hit.hitType === 'amenity' ? 0 : 1)), byDisplayName]
    case 'rooms':
    case 'desks':
      return [byFavorite, byRank(hits, availabilityOrder), byDisplayName]
    case 'coworkers':
      return [compareCoworkers]
    default:
      return [byFavorite, byLocation, byDisplayName]
  }
}

/** The first comparator that tells two hits apart decides. Equal hits keep the back end's order. */
export function sortHits(hits: readonly Hit[], criteria: Criteria, ranking: Ranking): Hit[] {
  const comparators = comparatorsFor(hits, criteria, ranking)
  return [...hits].sort((a, b) => comparators.reduce((order, compare) => order || compare(a, b), 0))
}

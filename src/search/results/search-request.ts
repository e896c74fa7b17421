import type { Id } from '../../base/records/common'
import type { SearchGroup } from '../../base/records/search'
import type { SearchRequest } from '../../data/search/search-back-end'
import type { SearchFilter } from '../../data/search/search-params'
import { OTHER_CITIES, OTHER_COUNTRIES } from '../filters/building-filter-map'
import type { ActiveSubfilters } from '../filters/subfilters'

/** Everything that decides what the panel lists. */
export interface SearchCriteria extends Pick<SearchRequest, 'directionsView' | 'otherEnd'> {
  term: string
  filter: SearchFilter | ''
  category: string
  subfilters: ActiveSubfilters
  /** The displayed building and floor. */
  buildingId: Id
  floorId: Id | undefined
}

/** Amenities are listed by category first. */
export const listsCategories = ({ filter, category }: SearchCriteria) => filter === 'amenities' && !category

const searchGroupByFilter: Record<SearchFilter, SearchGroup> = {
  buildings: 'Building',
  floors: 'Floor',
  locations: 'Location',
  rooms: 'Room',
  desks: 'Desk',
  amenities: 'Amenity',
  coworkers: 'User',
  neighborhoods: 'Neighborhood',
}

function currentLocationFilters({ filter, subfilters, buildingId: building, floorId }: SearchCriteria) {
  if (filter === 'floors') return { building }
  if (filter === 'coworkers') return {}
  const floor = filter === 'locations' ? floorId : subfilters.floorSelected
  if (!floor) return {}
  return floor === 'All' ? { building } : { floor }
}

export function toSearchRequest(criteria: SearchCriteria): SearchRequest {
  const { term, filter, category } = criteria
  // "Other Countries" and "Other Cities" match no record on the server, so `narrowHits` applies them instead.
  const subfilters = { ...criteria.subfilters }
  if (subfilters.country === OTHER_COUNTRIES) delete subfilters.country
  if (subfilters.city === OTHER_CITIES) delete subfilters.city
  return {
    query: term,
    filter,
    subfilters,
    ...(criteria.directionsView && { directionsView: true, otherEnd: criteria.otherEnd }),
    refinedFilters: {
      ...(filter && { searchGroup: searchGroupByFilter[filter] }),
      ...(filter === 'amenities' && { category }),
      ...currentLocationFilters(criteria),
    },
  }
}

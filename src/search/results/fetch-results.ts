import { campusId, fetchCampusBuildings } from '../../data/buildings/load-location-data'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { combineSearchResults } from '../../data/search/hits'
import type { SearchBackEnd, SearchResult } from '../../data/search/search-back-end'
import { appendMissingDeskData, lacksDeskName, trimCoworkers } from '../coworkers/coworker-rules'
import { narrowHits } from './narrow-hits'
import { toSearchRequest, type SearchCriteria } from './search-request'

/** Runs the queries for the criteria and returns the hits that the panel lists, unsorted. */
export async function fetchResults(backEnd: SearchBackEnd, criteria: SearchCriteria): Promise<SearchResult> {
  const result = await fetchHits(backEnd, criteria)
  return { ...result, hits: narrowHits(result.hits, criteria) }
}

function fetchHits(backEnd: SearchBackEnd, criteria: SearchCriteria): Promise<SearchResult> {
  if (criteria.filter === 'locations') return fetchLocations(backEnd, criteria)
  if (criteria.filter === 'coworkers') return fetchCoworkers(backEnd, criteria)
  return backEnd.searchLC(toSearchRequest(criteria))
}

/** The "locations" filter also lists the floor's amenities, which need a second request. */
async function fetchLocations(backEnd: SearchBackEnd, criteria: SearchCriteria): Promise<SearchResult> {
  const request = toSearchRequest(criteria)
  const refinedFilters = { ...request.refinedFilters, searchGroup: 'Amenity' }
  const [locations, amenities] = await Promise.all([
    backEnd.searchLC(request),
    backEnd.searchLC({ ...request, filter: 'amenities', refinedFilters }),
  ])
  // The building server's search returns the amenities of all floors.
  const hits = amenities.hits.filter(({ floor }) => !floor || !criteria.floorId || floor === criteria.floorId)
  return combineSearchResults([locations, { hits, facets: { category: {} } }])
}

async function fetchCoworkers(backEnd: SearchBackEnd, criteria: SearchCriteria): Promise<SearchResult> {
  const { id, searchCoworkersInEntireCampus } = useCurrentBuilding().data
  const campus = campusId()
  // The hosted back end searches these buildings and keeps only the bookings in them.
  if (searchCoworkersInEntireCampus && campus) await fetchCampusBuildings(campus)

  // Set explicitly: the filter may have changed by now, and people who do not share their workspace must stay excluded.
  const result = await backEnd.searchLC({ ...toSearchRequest(criteria), fromCoworkersDialog: true })
  const coworkers = trimCoworkers(result.hits, criteria.subfilters, Date.now())
  if (!coworkers.some(lacksDeskName)) return { ...result, hits: coworkers }

  const desks = await backEnd.search({
    filter: 'desks',
    keyValuePairs: { building: id, documentType: 'Desk' },
    hitsPerPage: 1000,
  })
  return { ...result, hits: appendMissingDeskData(coworkers, desks.hits) }
}

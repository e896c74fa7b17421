/*
 * Answers searches from the hosted index and reshapes its replies into the hits that the search
 * panel shows. A request becomes a filter string built from the request and the current stores,
 * goes out through `searchIndex`, and is checked against the schemas here. The hits are then
 * filtered for the panel, given a `hitType` and nested by campus, in that order. A search with a
 * time needs two requests, one for free ranges and one for the places they belong to.
 */
import { custom, fallback, looseObject, number, record, string } from 'valibot'
import { id, listOf, parsePartialReply } from '../../../base/parse-reply'
import type { Id } from '../../../base/records/common'
import type { IndexRecord, SearchHit } from '../../../base/records/search'
import { useLocationData } from '../../buildings/location-data-store'
import { useCurrentBuilding } from '../../place/current-building-store'
import { useCurrentFloor, useCurrentLocation } from '../../location/current-location-store'
import { useWhereami } from '../../place/whereami-store'
import { useTime } from '../../time-store'
import { useUserInfo } from '../../user/user-info-store'
import { nestInCampus } from '../hits'
import type { SearchBackEnd, SearchHitRecord, SearchResult } from '../search-back-end'
import { useSearch } from '../search-store'
import { fetchFreeHours, isFreeIn } from './free-hours'
import { convertPairsToString, getSearchString, getSearchStringLC, type Searcher } from './filter-text'
import { searchIndex, type IndexParameters } from './index-client'

const MAX_HITS = 1000

/**
 * Any string is accepted as the document type, so a type unknown to the app does not make the
 * record invalid.
 */
const place = looseObject({ id, documentType: custom<SearchHit['documentType']>(type => typeof type === 'string') })
const places = looseObject({
  hits: listOf(place),
  facets: fallback(looseObject({ category: fallback(record(string(), number()), {}) }), { category: {} }),
})
/**
 * Free ranges are checked separately from places because they are useful only through the place
 * they point to, so the parent id is required.
 */
const freeRanges = looseObject({ hits: listOf(looseObject({ parentID: id })) })

/**
 * RoomLocation becomes "room", types containing AirLocation or LightLocation become "location",
 * and the rest are put in lower case, such as "User" to "user".
 */
function transformHit(hit: SearchHit): SearchHitRecord {
  const { documentType } = hit
  const isZone = documentType.includes('AirLocation') || documentType.includes('LightLocation')
  const hitType = documentType === 'RoomLocation' ? 'room' : isZone ? 'location' : documentType.toLowerCase()
  return { ...hit, hitType: hitType as SearchHitRecord['hitType'] }
}

/**
 * A function rather than a constant, so that each search sees the time, building and organization
 * of that moment.
 */
const searcher = (): Searcher => ({
  now: useTime().now,
  building: useCurrentBuilding().data,
  lastBuildingId: useWhereami().lastBuildingId,
  organizationId: useUserInfo().organizationId,
  // The full records of the campus's other buildings are loaded only for directions and positioning.
  knownBuildings: [...Object.values(useLocationData().buildings), ...(useLocationData().buildingsInCampus ?? [])],
})

/** The search panel's active filter, in lower case. */
const panelFilter = () => useSearch().params.filter.toLowerCase()

/** The buildings whose desk bookings are shown for coworkers; null means all buildings. */
function buildingsOfCoworkers(): readonly Id[] | null {
  if (!useCurrentBuilding().data.searchCoworkersInEntireCampus) return [useWhereami().lastBuildingId]
  const { buildingsInCampus } = useLocationData()
  // An empty or absent campus list gives null, which keeps all bookings instead of hiding them
  // all.
  return buildingsInCampus?.length ? buildingsInCampus.map(({ id }) => id) : null
}

/**
 * Drops people without a name and cuts the bookings of the others down to the chosen buildings. A
 * person stays in the results even if no booking is left, and a hit without `bookedDesks` does not
 * gain the field.
 */
function filterCoworkers(hits: readonly SearchHit[]): SearchHit[] {
  const buildings = buildingsOfCoworkers()
  return hits
    .filter(({ documentType, name }) => documentType !== 'User' || name)
    .map(({ bookedDesks, ...hit }) => ({
      ...hit,
      ...(bookedDesks && {
        bookedDesks: bookedDesks.filter(({ desk }) => buildings?.includes(desk.buildingId) ?? true),
      }),
    }))
}

function filterHits(hits: readonly SearchHit[], panel: string): readonly SearchHit[] {
  if (panel === 'coworkers') return filterCoworkers(hits)
  // A record with a parent is a free time range, not a place.
  return panel === 'rooms' || panel === 'desks' ? hits.filter(hit => !('parentID' in hit && hit.parentID)) : hits
}

async function makeRequestAndProcess(parameters: IndexParameters, panel: string): Promise<SearchResult> {
  const { hits, facets } = parsePartialReply<Pick<SearchResult, 'facets'> & { hits: SearchHit[] }>(
    places,
    await searchIndex.search(parameters),
  )
  // `transformHit` has to run before `nestInCampus`, which recognizes buildings by the `hitType`
  // set there.
  return { hits: nestInCampus(filterHits(hits, panel).map(transformHit)), facets }
}

/** Ranks results in the current building, floor and zone first. */
function getOptionalFilters(): string[] {
  const near = {
    building: useCurrentBuilding().data.id,
    floor: useCurrentFloor().id,
    location: useCurrentLocation().currentLocation.zoneID,
  }
  // Parts of the location that are not known are left out: with building b1 and no floor or zone,
  // the result is just "building:b1".
  return Object.entries(near).flatMap(([name, id]) => (id ? [`${name}:${id}`] : []))
}

/** The hosted search back end, which some companies use instead of the building server's search. */
export const AlgoliaSearchService: SearchBackEnd = {
  async getObject({ algoliaObjectId = '' }) {
    return transformHit(parsePartialReply<SearchHit>(place, await searchIndex.getObject(algoliaObjectId)))
  },

  search: ({ keyValuePairs, assignmentPairs, hitsPerPage }) =>
    makeRequestAndProcess(
      { filters: getSearchString(keyValuePairs, assignmentPairs), ...(hitsPerPage && { hitsPerPage }) },
      panelFilter(),
    ),

  async searchLC(request) {
    const { query = '', subfilters, fromCoworkersDialog } = request
    const panel = fromCoworkersDialog ? 'coworkers' : panelFilter()
    // `hours` is filled only when both times are fixed; in the other cases the clauses alone
    // decide what is free.
    const { clauses, hours } = fetchFreeHours(subfilters, useCurrentBuilding().tz)
    const parameters = {
      query,
      filters: getSearchStringLC(request, panel, clauses, searcher()),
      optionalFilters: getOptionalFilters(),
      facets: ['category', 'searchGroup', 'floorDisplay'],
      hitsPerPage: MAX_HITS,
    }
    // One of the two times is enough to take the longer path. The test must match the one in
    // `getSearchStringLC`, which drops its "NOT isParent=0" clause under the same condition.
    if (!subfilters.startTime && !subfilters.endTime) return makeRequestAndProcess(parameters, panel)

    // With a time filter, the first query returns free time ranges, and a second one fetches their rooms or desks.
    const { hits } = parsePartialReply<{ hits: IndexRecord[] }>(freeRanges, await searchIndex.search(parameters))
    // The clauses for fixed hours are joined by OR and match ranges that merely satisfy one bound,
    // so the hits are checked again here.
    const free = hours.length ? hits.filter(hit => isFreeIn(hours, hit)) : hits
    // A room with two matching ranges appears twice in the hits, and the set makes sure it is
    // requested once.
    const objectID = [...new Set(free.map(({ parentID }) => parentID!))]
    // Returning early matters: an empty id list would produce an empty filter string, and the
    // second query would then not be restricted to free places.
    if (!objectID.length) return { hits: [], facets: { category: {} } }
    return makeRequestAndProcess({ filters: convertPairsToString({ objectID }), hitsPerPage: MAX_HITS }, panel)
  },
}

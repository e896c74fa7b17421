/*
 * Translates a search request into the filter language of the hosted index. Small helpers each
 * produce one clause or an empty value, and `getSearchStringLC` drops the empty ones and joins the
 * others with AND. Nothing here reads a store or the clock: the caller passes the surroundings in
 * as a `Searcher`, so the same input gives the same text. A clause with alternatives needs its own
 * parentheses, because the joining does not add them.
 */
import type { Id, Ms } from '../../../base/records/common'
import type { BuildingRecord } from '../../../base/records/places'
import { DAY } from '../../../base/time/time-zone'
import { campusIdOf } from '../../buildings/campus'
import type { CampusBuilding } from '../../buildings/location-data-api'
import type { Pairs, SearchRequest } from '../search-back-end'
import type { Subfilters } from '../search-store'

/** The context of a search: the current time and the user's building and organization. */
export interface Searcher {
  now: Ms
  building: Pick<BuildingRecord, 'id' | 'isCampus' | 'campusBuildingId' | 'searchCoworkersInEntireCampus'>
  lastBuildingId: Id
  organizationId: Id
  /**
   * If the last building is not in this list, its campus cannot be found and the coworker search
   * covers that building alone.
   */
  knownBuildings: readonly Pick<CampusBuilding, 'id' | 'isCampus' | 'campusBuildingId'>[]
}

/**
 * Quotes and backslashes in the value are escaped, so that a category such as 5" stays within its
 * quotes instead of ending the value early.
 */
const is = (name: string, value: string | number) => `${name}:"${String(value).replace(/["\\]/g, '\\$&')}"`
/**
 * Parentheses are added from two clauses on. With no clauses the result is an empty string, which
 * the final join leaves out.
 */
const either = (...clauses: string[]) => (clauses.length > 1 ? `(${clauses.join(' OR ')})` : clauses.join())

/** Pairs without a value are left out. */
export function convertPairsToString(pairs: Pairs, separator: ':' | '=' = ':'): string {
  const clauses = Object.entries(pairs).map(([name, value]) => {
    // This covers undefined, empty strings and also the number 0, so a condition on zero cannot be
    // expressed as a pair. An empty array passes here but yields an empty clause, which is
    // filtered out below.
    if (!value) return ''
    if (separator === '=') return `${name}=${String(value)}`
    // The values of a list are written without quotes or escaping, unlike single values, so they
    // should be plain ids.
    return typeof value === 'object' ? value.map(each => `${name}:${each}`).join(' OR ') : is(name, value)
  })
  return clauses.filter(Boolean).join(' AND ')
}

/**
 * Key-value pairs are written as quoted text matches and assignment pairs as bare comparisons,
 * such as building:"b1" AND hasBooking=1.
 */
export const getSearchString = (keyValuePairs: Pairs = {}, assignmentPairs: Pairs = {}) =>
  [convertPairsToString(keyValuePairs), convertPairsToString(assignmentPairs, '=')].filter(Boolean).join(' AND ')

/**
 * Excludes people inactive for 180 days. Rounded to ten minutes, so that repeated searches use the same filter string.
 */
export function getLastVisitCutoff(now: Ms): Ms {
  const step = 600_000
  // Rounding up moves the cutoff later, so the period can be up to ten minutes shorter than 180
  // days, never longer.
  return Math.ceil((now - 180 * DAY) / step) * step
}

/** The user's last building, plus the rest of its campus if campus-wide coworker search is enabled. */
function coworkerBuildings({ building, lastBuildingId, knownBuildings }: Searcher): Id[] {
  const last = knownBuildings.find(({ id }) => id === lastBuildingId)
  const campus = last && campusIdOf(last)
  if (!building.searchCoworkersInEntireCampus || !campus) return [lastBuildingId]
  const others = knownBuildings.filter(({ campusBuildingId }) => campusBuildingId === campus)
  // The set is needed because `others` normally includes the last building too. With b1 and b2 on
  // campus c1 the result is b1, b2, c1.
  return [...new Set([lastBuildingId, ...others.map(({ id }) => id), campus])]
}

/**
 * May return false or undefined for options that are off; the caller filters these out.
 */
function coworkerClauses(subfilters: Partial<Subfilters>, searcher: Searcher): (string | false | undefined)[] {
  const { bookedDesksStartTime: start, bookedDesksEndTime: end, onlyUsersWithReservations } = subfilters
  // Matches anyone with a booked desk, whatever its time. It gives way to the narrower clause when
  // a start time for the bookings is set.
  const booked = onlyUsersWithReservations && 'bookedDesks.start >= 0'
  return [
    is('organization', searcher.organizationId),
    `lastVisit > ${getLastVisitCutoff(searcher.now)}`,
    'workspaceShared=1',
    subfilters.onlyEhsResponders && 'ehsResponder=1',
    subfilters.onlyFirstAidAssistants && 'firstAidAssistant=1',
    start ? `(bookedDesks.start>=${start} AND bookedDesks.start<=${end})` : booked,
    either(
      ...coworkerBuildings(searcher).flatMap(id => [
        is('lastBuilding', id),
        is('myDeskBuilding', id),
        is('bookedDesks.desk.buildingId', id),
      ]),
    ),
  ]
}

/** Restricts results to places, or people's desks, in the same campus or building as the route's other end. */
function reachableClause({ campusBuilding, building = '' }: NonNullable<SearchRequest['otherEnd']>, panel: string) {
  // The campus takes precedence over the building. For coworkers the same field is looked up on
  // both the booked desk and the person's own desk, and one match is enough.
  const [member, id] = campusBuilding ? ['campusBuilding', campusBuilding] : ['buildingId', building]
  if (panel === 'coworkers') return either(is(`bookedDesks.desk.${member}`, id), is(`myDesk.${member}`, id))
  if (campusBuilding) return is('campusBuilding', campusBuilding)
  // In the buildings panel the records are buildings themselves, so the building is matched by its
  // own id.
  return is(panel === 'buildings' ? 'id' : 'building', building)
}

/**
 * Amenities elsewhere on the campus count as nearby; without a campus, just those of the building
 * do.
 */
function nearbyAmenities(building: Searcher['building']) {
  const campus = campusIdOf(building)
  return either(...(campus ? [is('campusBuilding', campus)] : []), is('building', building.id))
}

/**
 * Builds the index filter string for a request from the search panel.
 * @param panel the panel's active filter, in lower case
 * @param freeHours the availability clauses from `fetchFreeHours`
 */
export function getSearchStringLC(
  { filter, subfilters, refinedFilters = {}, directionsView, otherEnd }: SearchRequest,
  panel: string,
  freeHours: readonly string[],
  searcher: Searcher,
): string {
  const { startTime, endTime, capacity, country, city, floorSelected, neighborhood } = subfilters
  const { searchGroup } = refinedFilters
  const isPlace = panel === 'rooms' || panel === 'desks'
  const isPeople = panel === 'coworkers'
  // For people, floor and neighborhood are matched on the booked desk, so they apply only when a
  // booking is required.
  const withBooking = isPeople && subfilters.onlyUsersWithReservations
  const seats = typeof capacity === 'object' ? capacity : {}
  // "All" is the choice for no restriction and must not reach the index as a value.
  const chosen = (value: string | undefined) => (value && value !== 'All' ? value : undefined)
  // With both times set, a search for "Room" asks for "RoomAvailability", whose hits are free time
  // ranges and not rooms. With one time the group stays unchanged.
  const filtersByHours = startTime && endTime && (searchGroup === 'Desk' || searchGroup === 'Room')

  return [
    convertPairsToString(
      filtersByHours ? { ...refinedFilters, searchGroup: `${searchGroup}Availability` } : refinedFilters,
    ),
    directionsView &&
      (isPeople ? '(myDesk.directionsEnabled=1 OR bookedDesks.desk.directionsEnabled=1)' : 'directionsEnabled=1'),
    directionsView && otherEnd && reachableClause(otherEnd, panel),
    !startTime && !endTime && 'NOT isParent=0',
    isPlace && seats.min && `capacity>=${seats.min}`,
    isPlace && seats.min && seats.max && `capacity<=${seats.max}`,
    ...(isPlace ? freeHours : []),
    panel === 'amenities' && nearbyAmenities(searcher.building),
    ...(isPeople ? coworkerClauses(subfilters, searcher) : []),
    panel === 'buildings' && convertPairsToString({ country: chosen(country), city: chosen(country) && chosen(city) }),
    withBooking && convertPairsToString({ 'bookedDesks.desk.floorId': chosen(floorSelected) }),
    (withBooking || !isPeople) &&
      convertPairsToString({ [isPeople ? 'bookedDesks.desk.neighborhoodId' : 'neighborhood']: chosen(neighborhood) }),
    !filter && 'NOT searchGroup:"User"',
  ]
    .filter(Boolean)
    .join(' AND ')
}

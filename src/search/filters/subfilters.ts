import type { Id } from '../../base/records/common'
import type { SearchFilter } from '../../data/search/search-params'
import type { Subfilters } from '../../data/search/search-store'

/** The subfilters that apply under the current filter. The others are omitted. */
export type ActiveSubfilters = Partial<Subfilters>

const place = ['floorSelected', 'neighborhood'] as const
const hours = ['startTime', 'endTime', 'startTimeAnytime', 'endTimeAnytime'] as const
const coworkerSwitches = ['onlyUsersWithReservations', 'onlyEhsResponders', 'onlyFirstAidAssistants'] as const

const subfilterAvailability: Partial<Record<SearchFilter | '', readonly (keyof Subfilters)[]>> = {
  buildings: ['country', 'city'],
  rooms: [...place, 'capacity', ...hours],
  desks: [...place, ...hours],
  neighborhoods: ['floorSelected'],
  coworkers: [...coworkerSwitches, ...place, 'bookedDesksStartTime', 'bookedDesksEndTime'],
}

interface Context {
  filter: SearchFilter | ''
  onPremSearch: boolean
  /** The displayed floor, which applies until the user chooses one. */
  floorId: Id | undefined
}

function offeredSubfilters({ onlyUsersWithReservations }: Subfilters, { filter, onPremSearch }: Context) {
  if (filter === 'buildings' && onPremSearch) return []
  if (filter === 'coworkers' && !onlyUsersWithReservations) return coworkerSwitches
  return subfilterAvailability[filter] ?? []
}

/** Keeps only the subfilters that the filter offers, so that a choice left over from another filter hides nothing. */
export function getActiveSubfilters(stored: Subfilters, context: Context): ActiveSubfilters {
  const { floorSelected, country = 'All', city = 'All' } = stored
  const all = { ...stored, country, city, floorSelected: floorSelected || (context.floorId ?? 'All') }
  return Object.fromEntries(offeredSubfilters(stored, context).map(name => [name, all[name]]))
}

export const isChosen = (choice: unknown): boolean => Boolean(choice) && choice !== 'All'

/** Ids are compared as text, because a server may send numbers. */
export const fitsChoice = (choice: Id | undefined, value: Id | null | undefined): boolean =>
  !isChosen(choice) || String(choice) === String(value)

/** The number for the badge on the "Filters" button. A floor always counts, even "All". */
export function countSubfilters(subfilters: ActiveSubfilters): number {
  const { floorSelected, neighborhood, capacity, country, city, startTime, endTime } = subfilters
  const dateAndTimes = [startTime, startTime && !subfilters.startTimeAnytime, endTime && !subfilters.endTimeAnytime]
  return [Boolean(floorSelected), neighborhood, capacity, country, city, ...dateAndTimes].filter(isChosen).length
}

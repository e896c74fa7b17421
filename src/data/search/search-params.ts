export interface SearchParams {
  /** The search panel is open. */
  q: boolean
  /** Which end of a route the panel is picking. */
  toFromActiveInput: '' | 'from' | 'to'
  /** The kind of result that the panel lists; empty = all. */
  filter: string
  /** The chosen category of amenities. */
  category: string
  term: string
}

/**
 * Defaults of the search params. Every screen has them, so that the panel's state is in the URL and browser history.
 */
export const RESET_PARAMS: Readonly<SearchParams> = Object.freeze({
  q: false,
  toFromActiveInput: '',
  filter: '',
  category: '',
  term: '',
})
export const searchParamNames = Object.keys(RESET_PARAMS) as (keyof SearchParams)[]

export const BUILDINGS_FILTER = 'buildings'
export const FLOORS_FILTER = 'floors'
export const LOCATIONS_FILTER = 'locations'
export const ROOMS_FILTER = 'rooms'
export const DESKS_FILTER = 'desks'
export const AMENITIES_FILTER = 'amenities'
export const COWORKERS_FILTER = 'coworkers'
export const NEIGHBORHOODS_FILTER = 'neighborhoods'

export const ALLOWED_FILTERS = [
  BUILDINGS_FILTER,
  FLOORS_FILTER,
  LOCATIONS_FILTER,
  ROOMS_FILTER,
  DESKS_FILTER,
  AMENITIES_FILTER,
  COWORKERS_FILTER,
  NEIGHBORHOODS_FILTER,
] as const
export type SearchFilter = (typeof ALLOWED_FILTERS)[number]

/** Returns the filter unchanged if it is allowed (ignoring case), otherwise an empty string. */
export function validateFilter(filter = ''): string {
  return (ALLOWED_FILTERS as readonly string[]).includes(filter.toLowerCase()) ? filter : ''
}

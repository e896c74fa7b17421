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

/** Every screen carries these, so that an open panel stands in the address and in the browser's history. */
export const RESET_PARAMS: Readonly<SearchParams> = Object.freeze({
  q: false,
  toFromActiveInput: '',
  filter: '',
  category: '',
  term: '',
})
export const searchParamNames = Object.keys(RESET_PARAMS) as (keyof SearchParams)[]

export const ALLOWED_FILTERS = [
  'buildings',
  'floors',
  'locations',
  'rooms',
  'desks',
  'amenities',
  'coworkers',
  'neighborhoods',
] as const
export type SearchFilter = (typeof ALLOWED_FILTERS)[number]

/** The filter as it is written, or nothing when the panel has no such filter. */
export function validateFilter(filter = ''): string {
  return (ALLOWED_FILTERS as readonly string[]).includes(filter.toLowerCase()) ? filter : ''
}

import type { Id } from '../../base/records/common'
import type { SearchHit } from '../../base/records/search'
import type { SearchFilter } from './search-params'
import type { Subfilters } from './search-store'

/** A search hit. For a campus, `buildings` holds its buildings that also matched. */
export interface SearchHitRecord extends Omit<SearchHit, 'hitType'> {
  hitType: NonNullable<SearchHit['hitType']> | 'campus'
  buildings?: SearchHitRecord[]
}

export interface SearchResult {
  hits: SearchHitRecord[]
  /** The number of hits per amenity category. */
  facets: { category: Readonly<Record<string, number>> }
}

/** A request from the search panel. */
export interface SearchRequest {
  /** The search text as typed. */
  query?: string
  /** The kind of result. Empty means all kinds except people. */
  filter: string
  subfilters: Partial<Subfilters>
  refinedFilters?: Partial<Record<'searchGroup' | 'category' | 'building' | 'floor', string>>
  /** Only places that can be an end of a walking route. */
  directionsView?: boolean
  /** The other end of the route, where it is known: only places that can be reached from there. */
  otherEnd?: { campusBuilding?: Id | null; building?: Id } | undefined
  /** Searches for people regardless of the panel's filter. */
  fromCoworkersDialog?: boolean
}

export type Pairs = Readonly<Record<string, string | number | readonly string[] | null | undefined>>

/** A query for all places of one kind with the given field values. Pairs without a value are ignored. */
export interface PlainQuery {
  filter: SearchFilter
  keyValuePairs?: Pairs
  /** Numeric fields, compared with `=`. */
  assignmentPairs?: Pairs
  /** Ignored by the on-premises search, which returns all hits. */
  hitsPerPage?: number
}

/** Implemented by the hosted and the on-premises search; `searchApi` picks one per user. */
export interface SearchBackEnd {
  /** Fetches a single place; null if it is not found. */
  getObject(place: { filter: SearchFilter; id: Id; algoliaObjectId?: string }): Promise<SearchHitRecord | null>
  search(query: PlainQuery): Promise<SearchResult>
  /** Runs the search panel's query. "LC" is the panel's name in code and analytics. */
  searchLC(request: SearchRequest): Promise<SearchResult>
}

import type { Id } from '../../base/records/common'
import type { SearchHit } from '../../base/records/search'
import type { SearchFilter } from './search-params'
import type { Subfilters } from './search-store'

/** Something that was found. A campus has those of its buildings that were found with it. */
export interface SearchHitRecord extends Omit<SearchHit, 'hitType'> {
  hitType: NonNullable<SearchHit['hitType']> | 'campus'
  buildings?: SearchHitRecord[]
}

export interface SearchResult {
  hits: SearchHitRecord[]
  /** How many hits there are of each category of amenities. */
  facets: { category: Readonly<Record<string, number>> }
}

/** What the search panel asks for. */
export interface SearchRequest {
  /** The words as they were typed. */
  query?: string
  /** Empty: all kinds but people. */
  filter: string
  subfilters: Partial<Subfilters>
  refinedFilters?: Partial<Record<'searchGroup' | 'category' | 'building' | 'floor', string>>
  /** Only places that can be an end of a walking route. */
  directionsView?: boolean
  /** The other end of the route, where it is known: only places that can be reached from there. */
  otherEnd?: { campusBuilding?: Id | null; building?: Id } | undefined
  /** Looks for people, whatever the panel lists. */
  fromCoworkersDialog?: boolean
}

export type Pairs = Readonly<Record<string, string | number | readonly string[] | null | undefined>>

/** All places of a kind with these members; those without a value do not count. */
export interface PlainQuery {
  filter: SearchFilter
  keyValuePairs?: Pairs
  /** Numbers. */
  assignmentPairs?: Pairs
  /** The server's own search sends all there are. */
  hitsPerPage?: number
}

/** Answers searches; which one does is settled for each user. */
export interface SearchBackEnd {
  /** A single place; null when it is not known. */
  getObject(place: { filter: SearchFilter; id: Id; algoliaObjectId?: string }): Promise<SearchHitRecord | null>
  search(query: PlainQuery): Promise<SearchResult>
  searchLC(request: SearchRequest): Promise<SearchResult>
}

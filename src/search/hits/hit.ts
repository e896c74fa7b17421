import type { XY } from '../../base/records/common'
import type { Favorite } from '../../base/records/stream'
import { t } from '../../base/translator'
import type { SearchHitRecord } from '../../data/search/search-back-end'
import { texts } from './texts'

/** A row of the panel: a search hit, or a favourite or recent place in the same shape. */
export type Hit = Pick<SearchHitRecord, 'id' | 'hitType'> &
  Partial<SearchHitRecord> & {
    /** The saved place that the row was built from. */
    entry?: XY & Partial<Pick<Favorite, 'itemId' | 'itemType'>>
  }

/** The number of hits that a list renders at first. */
export const FIRST_PAGE = 25

export const nameOf = ({ visname, name }: Hit): string => visname || name || ''

/** For example "Birch House - Floor 3". */
export const describeFloor = ({ buildingName, floorName }: Hit): string =>
  [buildingName, floorName && t(texts.floorName, { floorName })].filter(Boolean).join(' - ')

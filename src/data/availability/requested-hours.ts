import type { Ms } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'
import type { TimeRange } from '../../base/time/time-utils'
import { useCurrentBuilding } from '../place/current-building-store'
import { useSearch } from '../search/search-store'
import { useTime } from '../time-store'
import type { BookingRules } from './bookable-hours'
import { memoizeLast } from '../../base/utils/memoize'

/**
 * Creates accessors for the hours over which availability is evaluated. The hours are computed once for all desks or
 * rooms, and cached until the minute, the range or the building changes.
 */
export function createRequestedHours<Hours>(getHours: (rules: BookingRules, now: Ms, range?: TimeRange) => Hours) {
  const createHoursGetter = () => {
    const compute = memoizeLast((building: BuildingRecord, tz: string, now: Ms, start: Ms | null, end: Ms | null) =>
      getHours({ ...building, tz }, now, start && end ? { start, end } : undefined),
    )
    return ({ start, end }: TimeRange<Ms | null>): Hours => {
      const { data, tz } = useCurrentBuilding()
      return compute(data, tz, useTime().now, start, end)
    }
  }
  const onMap = createHoursGetter()
  return {
    /** The hours chosen on the map, or now. */
    chosen: () => onMap(useSearch().selectedFutureHoursOnMap),
    within: createHoursGetter(),
  }
}

import type { Ms } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'
import type { TimeRange } from '../../base/time/time-utils'
import { useCurrentBuilding } from '../place/current-building-store'
import { useSearch } from '../search/search-store'
import { useTime } from '../time-store'
import type { BookingRules } from './bookable-hours'
import { memoizeLast } from '../../base/utils/memoize'

/**
 * Turns a rule of the building into the hours for which its places are judged. They are worked out once for all places,
 * until the minute, the range or the building changes.
 */
export function createRequestedHours<Hours>(getHours: (rules: BookingRules, now: Ms, range?: TimeRange) => Hours) {
  const createAnswer = () => {
    const compute = memoizeLast((building: BuildingRecord, tz: string, now: Ms, start: Ms | null, end: Ms | null) =>
      getHours({ ...building, tz }, now, start && end ? { start, end } : undefined),
    )
    return ({ start, end }: TimeRange<Ms | null>): Hours => {
      const { data, tz } = useCurrentBuilding()
      return compute(data, tz, useTime().now, start, end)
    }
  }
  const onMap = createAnswer()
  return {
    /** The hours chosen on the map, or now. */
    chosen: () => onMap(useSearch().selectedFutureHoursOnMap),
    within: createAnswer(),
  }
}

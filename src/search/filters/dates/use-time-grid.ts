/*
 * Derives the bookable hours for a time picker from the current building, the search filter and
 * the clock. The grid is computed, so it follows a change of any of them, while the formatter and
 * the options built on it read the building's time zone on each call.
 */
import { computed } from 'vue'
import type { Ms } from '../../../base/records/common'
import { dateFormatters } from '../../../base/time/date-formatters'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useSearch } from '../../../data/search/search-store'
import { useTime } from '../../../data/time-store'
import type { TimeGrid } from './filter-times'

/** The room hours under the rooms filter, and the desk booking hours under every other filter. */
export function useTimeGrid() {
  const search = useSearch()
  const building = useCurrentBuilding()
  const time = useTime()

  const grid = computed((): TimeGrid => {
    const { dayStart, dayEnd, deskReservationStart, deskReservationEnd } = building.data
    const clock = { now: time.now, timeZone: building.tz }
    // An empty filter also lands in the desk branch, because only 'rooms' is tested.
    return search.filter === 'rooms'
      ? { ...clock, kind: 'rooms', hours: { start: dayStart, end: dayEnd } }
      : { ...clock, kind: 'desks', hours: { start: deskReservationStart, end: deskReservationEnd } }
  })
  const formatTime = (instant: Ms) => dateFormatters.timeString(instant, building.tz)

  return { grid, formatTime, toOptions: (times: readonly Ms[]) => times.map(val => ({ val, name: formatTime(val) })) }
}

import { computed, watch } from 'vue'
import { acquireFloorDesks } from '../desks-and-rooms/floor-subscriptions'
import { useCurrentFloor } from '../location/current-location-store'
import { useBuildingTime } from '../place/building-time'
import { useSearch } from '../search/search-store'
import { useTime } from '../time-store'

/**
 * Hours that the user chose on the map stay chosen on other pages. Keeps the desk bookings of their day loaded, and
 * returns to the present once the hours have passed.
 */
export function followMapHours() {
  const search = useSearch()
  const { getStartOfDay, getEndOfDay, isDateToday } = useBuildingTime()

  /** Today's bookings are subscribed anyway. */
  const otherDay = computed(() => {
    const { start, end } = search.submittedHours ?? {}
    // Hours that end at midnight do not reach into the next day.
    if (!start || !end || isDateToday(end - 1)) return undefined
    return { start: getStartOfDay(start), end: getEndOfDay(end - 1) }
  })
  watch(
    [() => useCurrentFloor().id, () => otherDay.value?.start, () => otherDay.value?.end],
    ([floorId], _, onCleanup) => {
      if (floorId && otherDay.value) onCleanup(acquireFloorDesks(floorId, otherDay.value))
    },
    // Synchronous, so that no desk is ever evaluated for the new day with the old day's bookings.
    { flush: 'sync' },
  )

  watch(
    () => search.submittedHours !== undefined && search.submittedHours.end <= useTime().now,
    isOver => isOver && search.resetFutureFilters(),
  )
}

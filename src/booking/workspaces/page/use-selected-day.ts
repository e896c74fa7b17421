import { computed, ref, watch } from 'vue'
import type { Day } from '../../../base/records/common'
import { useBuildingTime } from '../../../data/place/building-time'
import { useBookableZones } from '../use-bookable-zones'

/** The day that the page shows. Call it once the zones have loaded. */
export function useSelectedDay() {
  const bookSpot = useBookableZones()
  const { today, isOutsideBookingHours } = useBuildingTime()
  const isOnlyToday = computed(() => bookSpot.advanceBookingPeriod === 1)

  const getInitialDay = () =>
    bookSpot.disabled.includes(today.value) || isOutsideBookingHours(today.value) ? null : today.value
  const pickedDay = ref(getInitialDay())
  watch(today, () => {
    if (!pickedDay.value || pickedDay.value < today.value) pickedDay.value = getInitialDay()
  })

  return {
    isOnlyToday,
    selectedDate: computed(() => (isOnlyToday.value ? today.value : pickedDay.value)),
    /** Picking the selected day again clears the selection. */
    pickDay: (day: Day) => (pickedDay.value = day === pickedDay.value ? null : day),
  }
}

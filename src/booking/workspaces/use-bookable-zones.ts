/*
 * Combines the stored response, the current building and its today into one reactive view. The
 * response passes through `current`, `schedule` and `summary`, so a change of building, day or
 * response updates what callers read. Every caller shares the same store, so a fetch by one
 * refreshes all.
 */
import { computed, reactive } from 'vue'
import type { Day } from '../../base/records/common'
import { RequestStatus } from '../../base/request-status'
import { useBuildingTime } from '../../data/place/building-time'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useBookSpot } from './book-spot-store'
import type { ZoneSchedule } from './bookable-zones-api'
import { findReservation, getBookingDetails, getSpotsOfDay, summarizeSchedule, type Spot } from './zone-schedule'

const NO_ZONES: ZoneSchedule = { bookable_zones: [], bookings: {} }

/** The current building's bookable zones and the user's reservations in them. Days use the building's time zone. */
export function useBookableZones() {
  const store = useBookSpot()
  const building = useCurrentBuilding()
  const { today } = useBuildingTime()

  // The store keeps one response, whichever building it is for. After a switch from `b1` to `b2`,
  // this is undefined until a response for `b2` is stored, so the old zones never appear under the
  // new building.
  const current = computed(() => (store.stored?.buildingId === building.data.id ? store.stored : undefined))
  const schedule = computed(() => current.value?.schedule ?? NO_ZONES)
  const summary = computed(() => summarizeSchedule(schedule.value, today.value))

  // `reactive` unwraps the computed refs, so callers read `floors` without `.value`. Destructuring
  // such a property would yield a plain value that no longer updates.
  return reactive({
    status: computed(() => (current.value ? RequestStatus.RESPONDED : RequestStatus.UNINITIALIZED)),
    hasFailed: computed(() => store.hasFailed),
    lastFetched: computed(() => current.value?.fetchedAt ?? null),
    advanceBookingPeriod: computed(() => summary.value.advanceBookingPeriod),
    floors: computed(() => summary.value.floors),
    disabled: computed(() => summary.value.disabled),
    userBookings: computed(() => summary.value.userBookings),
    spotsForDate: (day: Day, floor?: string) => getSpotsOfDay(schedule.value, today.value, day, floor),
    /** Without `visitor`, finds the user's own reservation. */
    bookingForDate: (day: Day, visitor = '') => findReservation(summary.value.userBookings[day] ?? [], visitor),
    bookingDetailsForSpotAndDate: ({ spotId }: Spot, day: Day) => getBookingDetails(schedule.value, spotId, day),
    fetch: async () => {
      // Without a building id this resolves without a request and leaves the store as it was.
      if (building.data.id) await store.fetch(building.data.id)
    },
  })
}

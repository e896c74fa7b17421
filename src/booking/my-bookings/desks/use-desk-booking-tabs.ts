import { computed } from 'vue'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { texts } from './texts'
import { useDeskBookings } from './use-desk-bookings'

/** The user's own desk bookings and, where the building allows them, those for coworkers. The texts are untranslated. */
export function useDeskBookingTabs() {
  const building = useCurrentBuilding()
  const { ownBookings, delegateBookings } = useDeskBookings()

  return computed(() => {
    const own = { title: texts.myBookings, bookings: ownBookings.value, emptyText: texts.noBookings }
    const delegated = { title: texts.bookedFor, bookings: delegateBookings.value, emptyText: texts.noBookingsForOthers }
    return building.data.delegateDeskBooking ? [own, delegated] : [own]
  })
}

import { watch } from 'vue'
import { useCurrentLocation } from '../location/current-location-store'
import { useCalendar } from './delegation-stores'

/** Prefetches the calendar permission for the displayed room, so that it is known before the user books. */
export function followCalendar() {
  watch(
    () => useCurrentLocation().prioritizedZoneId,
    zoneId =>
      void useCalendar()
        .updateCalendarPermission(zoneId)
        .catch(() => {}),
  )
}

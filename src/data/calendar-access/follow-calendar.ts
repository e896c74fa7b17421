import { watch } from 'vue'
import { useCurrentLocation } from '../location/current-location-store'
import { useCalendar } from './delegation-stores'

/** Knows before the user books whether the room on show needs their calendar. */
export function followCalendar() {
  watch(
    () => useCurrentLocation().prioritizedZoneId,
    zoneId =>
      void useCalendar()
        .updateCalendarPermission(zoneId)
        .catch(() => {}),
  )
}

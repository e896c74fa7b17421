import { useEvent } from '../../base/events'
import { useService } from '../../base/services'
import { safeLocalStorage } from '../../base/storage'
import { DAY, HOUR } from '../../base/time/time-zone'

const LAST_RELOAD_KEY = 'kioskPage.lastReload'

/** Reloads the page once a night. It checks only after a server response, so it never reloads while the server is down. */
export function useDailyReload() {
  const poller = useService('StatusAPIPoller')

  function reloadIfDue() {
    if (poller.getLocationInfo().zoneIsValid === undefined) return
    const lastReload = Number(safeLocalStorage.get(LAST_RELOAD_KEY))
    const age = Date.now() - lastReload
    // A time in the future was stored while the device's clock was ahead.
    if (lastReload && age >= 0 && age <= DAY) return
    // Only the hour is set to 0, so that a building's kiosks do not all reload at the same minute. The lower limit
    // prevents a reload loop in the last hour of a 25-hour day.
    safeLocalStorage.set(LAST_RELOAD_KEY, Math.max(new Date().setHours(0), Date.now() - 23 * HOUR))
    if (lastReload) location.reload()
  }

  reloadIfDue()
  useEvent('LocationInfo.updated', reloadIfDue)
  // The location of a kiosk may not change for weeks, but whereami is polled every minute.
  useEvent('whereami.answered', reloadIfDue)
}

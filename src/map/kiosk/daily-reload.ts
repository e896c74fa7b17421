import { useEvent } from '../../base/events'
import { useService } from '../../base/services'
import { safeLocalStorage } from '../../base/storage'
import type { LocationInfo } from '../../data/status/location-info'

const LAST_RELOAD_KEY = 'kioskPage.lastReload'
const DAY = 86_400_000

/** Reloads the page once a night. It waits for a status response, so it never reloads while the server is down. */
export function useDailyReload() {
  function reloadIfDue({ zoneIsValid }: LocationInfo) {
    if (zoneIsValid === undefined) return
    const lastReload = Number(safeLocalStorage.get(LAST_RELOAD_KEY))
    if (lastReload && Date.now() - lastReload <= DAY) return
    // The minutes are kept, so that a building's kiosks do not all reload at midnight.
    safeLocalStorage.set(LAST_RELOAD_KEY, new Date().setHours(0))
    if (lastReload) location.reload()
  }

  reloadIfDue(useService('StatusAPIPoller').getLocationInfo())
  useEvent('LocationInfo.updated', reloadIfDue)
}

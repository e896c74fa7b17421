import { onScopeDispose, watch } from 'vue'
import { MINUTE } from '../../../base/time/time-zone'
import { useBuildingTime } from '../../../data/place/building-time'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useTime } from '../../../data/time-store'
import { useIsMounted } from '../../../kit/use-is-mounted'
import { useBookableZones } from '../use-bookable-zones'

const REFRESH_INTERVAL = 5 * MINUTE

/** Keeps the zones fresh while the page is open. Returns a function that fetches them at once. */
export function useZoneRefresh() {
  const bookSpot = useBookableZones()
  const building = useCurrentBuilding()
  let timer: number | undefined
  const isMounted = useIsMounted()

  /** A request may end after the user has left the page. Its refresh must not start the timer again. */
  function refresh() {
    clearTimeout(timer)
    if (isMounted()) timer = window.setTimeout(() => void refresh(), REFRESH_INTERVAL)
    return bookSpot.fetch()
  }

  if (bookSpot.hasFailed || useTime().now - (bookSpot.lastFetched ?? 0) >= REFRESH_INTERVAL) void refresh()
  watch([() => building.data.id, useBuildingTime().today], refresh)
  onScopeDispose(() => clearTimeout(timer))
  return refresh
}

import { watch } from 'vue'
import { captureException } from '../../base/error-reports'
import type { Id } from '../../base/records/common'
import type { Recent } from '../../base/records/stream'
import { fetchRelatedBuildings } from '../../data/buildings/load-location-data'
import { useLocationData } from '../../data/buildings/location-data-store'
import type { DirectionsEndpoint } from '../../data/directions/endpoint'
import { fetchCampusRecents } from '../../data/favorites/recents'
import { useCurrentLocation } from '../../data/location/current-location-store'

/** How long a caller waits for a place that is still loading, in ms. */
const MAX_WAIT = 3000

const findZone = ({ locationId }: Recent) => useLocationData().verboseLocationIDHash?.[locationId]

async function fetchLastPlace(campusId: Id): Promise<Recent | undefined> {
  const [recent] = await fetchCampusRecents(campusId)
  // After a reload on the campus map, only the campus itself is loaded.
  if (recent && !findZone(recent)) await fetchRelatedBuildings()
  return recent
}

/**
 * Returns a function that finds the user's last place on the displayed campus, for a user who has no place on the campus
 * map itself. The place is fetched as soon as that map is displayed, because an emergency can take the network away.
 */
export function useLastPlaceOnCampus() {
  const location = useCurrentLocation()
  const getCampusId = () => (location.shown.building?.isCampus ? location.shown.building.id : undefined)
  let request: Promise<Recent | void> | undefined
  watch(
    [getCampusId, () => location.persistedLocation.zoneIsValid],
    ([campusId, hasPlace]) => {
      request = campusId && !hasPlace ? fetchLastPlace(campusId).catch(captureException) : undefined
    },
    { immediate: true },
  )

  return async (): Promise<DirectionsEndpoint | undefined> => {
    const recent = await Promise.race([request, new Promise<void>(resolve => setTimeout(resolve, MAX_WAIT))])
    const zone = recent && findZone(recent)
    if (!zone) return undefined
    const { x, y, zoneName: name } = recent
    const { building, floor } = zone
    return { name, coordinates: { x, y }, floor, building, campusBuilding: getCampusId() }
  }
}

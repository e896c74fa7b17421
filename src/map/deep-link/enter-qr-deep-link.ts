/*
 * Looks up the building of the scanned floor, switches the location service to it and replaces the
 * current screen with the map. The zone under the point is then worked out from the loaded floor
 * and set as the user's location. A newer navigation can begin during the first wait, so
 * `isNewest` is checked before the screen changes.
 */
import { emit } from '../../base/events'
import type { ServiceRegistry } from '../../base/services'
import { DEFAULT_ROUTE } from '../../base/screens'
import { fetchFloorBuildingId } from '../../data/buildings/floor-building-api'
import { useCurrentFloor } from '../../data/location/current-location-store'
import type { FloorPoint } from '../../data/map-requests/map-requests-store'
import { RESET_PARAMS } from '../../data/search/search-params'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { placeAt } from '../floor-map/place-at'

type Dependencies = Pick<ServiceRegistry, 'router' | 'CurrentLocationService'>

/** Opens the map at the spot of a scanned code and moves the user there. Never rejects. */
export async function enterQrDeepLink(
  { floorId, ...at }: FloorPoint,
  { router, CurrentLocationService }: Dependencies,
) {
  const isNewest = router.beginNavigation()
  // A failed lookup and a failed change both become false, which leads to the toast and the
  // default route.
  const hasMoved = await fetchFloorBuildingId(floorId)
    .then(buildingId => isNewest() && CurrentLocationService.changeBuilding(buildingId, floorId))
    .catch(() => false)
  // A superseded call ends silently, without a toast or redirect over the newer screen.
  if (!isNewest()) return
  const floor = useCurrentFloor().data
  if (!hasMoved || !floor) {
    showErrorToast('qrDeepLinkFailed')
    return void router.go(DEFAULT_ROUTE.name, DEFAULT_ROUTE.params, DEFAULT_ROUTE.options)
  }
  await router.go('app.location', { ...RESET_PARAMS }, { location: 'replace' })
  // Only now, because forgetting the user's zone keeps the displayed floor only if a map displays it.
  emit('statusAPIPoller.clearLocation')

  const { air, light, room } = placeAt(at, floor, []).zones
  // Where zones overlap, air wins over light and light over room.
  const zone = air ?? light ?? room
  if (!zone) return
  await CurrentLocationService.changeLocation(
    floor.buildingShortname,
    floor.name,
    zone.zoneID,
    zone.zoneName,
    at,
    'deeplink',
  ).catch(({ message }: Error) => emit('LocationSearch.changeLocationError', { message }))
}

import { emit } from '../../base/events'
import type { ServiceRegistry } from '../../base/services'
import { DEFAULT_ROUTE } from '../../base/screens'
import { fetchFloorBuildingId } from '../../data/buildings/floor-building-api'
import type { Floor } from '../../data/buildings/location-data'
import { CurrentBuilding } from '../../data/current/current-building'
import type { FloorPoint } from '../../data/map-requests/map-requests-store'
import { RESET_PARAMS } from '../../data/search/search-params'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { placeAt } from '../floor-map/place-at'

type Dependencies = Pick<ServiceRegistry, 'router' | 'CurrentLocationService'>

/** Opens the map at the spot of a scanned code and moves the user there. Never rejects. */
export async function enterQrDeepLink({ floorId, ...at }: FloorPoint, deps: Dependencies) {
  const floor = await moveToFloor(floorId, deps).catch(() => undefined)
  if (!floor) {
    showErrorToast('qrDeepLinkFailed')
    return void deps.router.go(DEFAULT_ROUTE.name, DEFAULT_ROUTE.params, DEFAULT_ROUTE.options)
  }
  await deps.router.go('app.location', { ...RESET_PARAMS }, { location: 'replace' })

  const { air, light, room } = placeAt(at, floor, []).zones
  const zone = air ?? light ?? room
  if (!zone) return
  await deps.CurrentLocationService.changeLocation(
    floor.buildingShortname,
    floor.name,
    zone.zoneID,
    zone.zoneName,
    at,
    'deeplink',
  ).catch(({ message }: Error) => emit('LocationSearch.changeLocationError', { message }))
}

async function moveToFloor(floorId: string, deps: Dependencies): Promise<Floor | undefined> {
  const buildingId = await fetchFloorBuildingId(floorId)
  await CurrentBuilding.set(buildingId)
  // Setting the building has removed the user's zone on the server.
  emit('statusAPIPoller.clearLocation')
  return deps.CurrentLocationService.showFloor(buildingId, floorId)
}

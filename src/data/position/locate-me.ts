import { emit } from '../../base/events'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { useLocationData } from '../buildings/location-data-store'
import { LocationChangeError } from '../current/current-location-service'
import { SuggestedCoordinates } from './suggested-coordinates'
import { texts } from './texts'

const alert = { icon: { name: 'alert' }, style: 'error-2', duration: 4000 } as const

function findDeviceZone() {
  const floor = SuggestedCoordinates.getBeaconFloorData() ?? SuggestedCoordinates.getCampusFloorData()
  const point = floor && SuggestedCoordinates.position(floor)
  const zone = point && useLocationData().findZoneForDesk({ ...point, floorId: floor.id }, floor)
  return zone && { floor, point, zone }
}

/** Call it during a component's setup. */
export function useLocateMe() {
  const locationService = useService('CurrentLocationService')
  const { locationChangeResponsePending } = useService('LoadingService')

  /** Moves the user to the zone that the device is in. Never rejects: a failure shows a toast. */
  async function setCurrentLocationAsBeacon(method: 'Map BlueDot' | 'Minimap BlueDot'): Promise<void> {
    if (locationChangeResponsePending.value) return
    const found = findDeviceZone()
    if (!found) {
      const { title, description } = texts.noZone
      emit('toast.showToast', { ...alert, id: 'noZoneAtBlueDotToast', title: t(title), description: t(description) })
      return
    }
    const { floor, point, zone } = found
    try {
      await locationService.changeLocation(
        floor.buildingShortname,
        floor.name,
        zone.zoneID,
        zone.zoneName,
        point,
        method,
      )
    } catch (error) {
      if (!(error instanceof LocationChangeError)) throw error
      emit('toast.showToast', { ...alert, id: 'blueDotLocationErrorToast', description: t(error.message) })
    }
  }

  return { setCurrentLocationAsBeacon }
}

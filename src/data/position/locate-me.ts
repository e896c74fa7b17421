import { emit } from '../../base/events'
import { usePhone } from '../../base/phone'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { useLocationData } from '../buildings/location-data-store'
import { LocationChangeError } from '../current/location-change'
import { SuggestedCoordinates } from './suggested-coordinates'
import { texts } from './texts'

declare module '../../base/events' {
  interface Events {
    /** Makes an open map select the zone that the device is in. */
    'selectedLocation.setBeaconLocation': undefined
  }
}

const alert = { icon: { name: 'alert' }, style: 'error-2', duration: 4000 } as const

const findDeviceFloor = () => SuggestedCoordinates.getBeaconFloorData() ?? SuggestedCoordinates.getCampusFloorData()

function findDeviceZone() {
  const floor = findDeviceFloor()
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

  /** Switches to the device's building and floor. `eventName` is emitted at once, before the switch completes. */
  async function setBeaconFloor(eventName?: 'selectedLocation.setBeaconLocation'): Promise<void> {
    const floor = usePhone().isMobileApp && findDeviceFloor()
    if (!floor) return
    const change = locationService.changeBuilding(floor.buildingId, floor.id)
    if (eventName) emit(eventName)
    await change
  }

  return { setCurrentLocationAsBeacon, setBeaconFloor }
}

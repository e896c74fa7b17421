import { RequestStatus } from '../../../base/request-status'
import { useService } from '../../../base/services'
import { useLocationData } from '../../../data/buildings/location-data-store'
import { useLocationNavigation } from '../../../data/current/location-navigation'
import { showErrorToast } from '../../../kit/toasts/error-toast'
import type { DeskBooking } from './desk-booking'

type DeskPlace = Pick<DeskBooking, 'buildingId' | 'buildingShortname' | 'floorId' | 'floorName' | 'coordinates'>

/** Returns a function that opens the map at a booked desk. */
export function useShowDeskOnMap() {
  const router = useService('router')
  const { changeBuilding } = useService('CurrentLocationService')
  const { showOnMap, transitionToPage } = useLocationNavigation()

  async function show(desk: DeskPlace) {
    const { status, findFloor } = useLocationData()
    if (status !== RequestStatus.RESPONDED) return transitionToPage('app.location')
    // The zone around the desk can only be found once its building is loaded.
    const isNewest = router.beginNavigation()
    if (!findFloor(desk.floorId)) await changeBuilding(desk.buildingId)
    if (isNewest()) await showOnMap(desk)
  }

  return (desk: DeskPlace) => show(desk).catch(() => showErrorToast())
}

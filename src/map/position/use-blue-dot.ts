import { computed } from 'vue'
import { useEvent } from '../../base/events'
import type { XY } from '../../base/records/common'
import { SuggestedCoordinates } from '../../data/position/suggested-coordinates'

/** The position of the blue dot (the device) on the displayed floor, or undefined while it is hidden. */
export function useBlueDot() {
  const { isUserOnCampus, isUserOnCurrentFloor, position } = SuggestedCoordinates
  return computed(() => (isUserOnCampus() || isUserOnCurrentFloor() ? position() : undefined))
}

/** Selects the zone at the device's position on request, provided that the device is on the displayed floor. */
export function useBeaconLocation(selectMapPoint: (at: XY) => void) {
  useEvent('selectedLocation.setBeaconLocation', () => {
    const at = SuggestedCoordinates.isUserOnCurrentFloor() && SuggestedCoordinates.position()
    if (at) selectMapPoint(at)
  })
}

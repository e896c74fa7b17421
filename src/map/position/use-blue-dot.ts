import { computed } from 'vue'
import { SuggestedCoordinates } from '../../data/position/suggested-coordinates'

/** Where the blue dot stands on the displayed floor, or undefined while it is hidden. */
export function useBlueDot() {
  const { isUserOnCampus, isUserOnCurrentFloor, position } = SuggestedCoordinates
  return computed(() => (isUserOnCampus() || isUserOnCurrentFloor() ? position() : undefined))
}

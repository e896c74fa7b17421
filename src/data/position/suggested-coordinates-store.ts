import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import type { LatLng } from '../buildings/floor-coordinates'

/** One position report of a positioning SDK. The meaning of the accuracy values depends on the provider. */
export interface BeaconFix {
  coords: LatLng
  /** The provider's floor level. It matches a floor's `indoor_position_level_id`. */
  level?: unknown
  accuracyInMeters?: unknown
  accuracyLevel?: unknown
}

/** The device's last fix. `SuggestedCoordinates` interprets it. */
export const useSuggestedCoordinates = defineStore('suggestedCoordinates', () => {
  const fix = shallowRef<BeaconFix>()
  return {
    fix,
    accuracyLevel: computed(() => fix.value?.accuracyLevel),
    /** Without an argument, clears the fix. */
    updateBeaconData: (next?: BeaconFix) => void (fix.value = next),
  }
})

import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { useAppPermissions } from '../device/app-permissions-store'
import { useIndoorPosition } from './indoor-position-store'
import { SuggestedCoordinates } from './suggested-coordinates'

/** The state of automatic location, as refs. */
export function useDevicePermissions() {
  const { hasLocationPermissions, locationStatus, bluetoothStatus, nearByDeviceStatus } =
    storeToRefs(useAppPermissions())
  const hasAutoLocationPermissions = computed(() => hasLocationPermissions.value && Boolean(locationStatus.value))
  return {
    hasLocationPermissions,
    locationStatus,
    bluetoothStatus,
    nearByDeviceStatus,
    isBeaconInRange: computed(SuggestedCoordinates.isBeaconInRange),
    isBeaconsAvailable: computed(() => useIndoorPosition().isBeaconsAvailable),
    hasAutoLocationPermissions,
    /** Location access is granted, but the device has no position on the campus. */
    hasAutoLocationNotAvailable: computed(
      () => hasAutoLocationPermissions.value && !SuggestedCoordinates.hasValidPosition(),
    ),
  }
}

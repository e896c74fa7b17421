import { defineStore } from 'pinia'
import { computed, reactive, toRefs } from 'vue'
import { usePhone, type ScannerStatus } from '../../base/phone'
import { safeLocalStorage } from '../../base/storage'

const LOCATION_REQUESTED_KEY = 'requestLocationPermission'

/** The app's permissions on the phone; null until known. */
export const useAppPermissions = defineStore('appPermissions', () => {
  const permissions = reactive({
    /** "always", "when-in-use" or another value reported by the phone. */
    locationPermission: null as unknown,
    bluetoothStatus: null as boolean | null,
    locationStatus: null as boolean | null,
    nearByDeviceStatus: null as boolean | null,
    cameraPermission: false,
    cameraPermissionDenied: false,
    /** The user postponed a permission prompt. */
    maybeLater: false,
  })

  function setPermissions(changes: Partial<typeof permissions>) {
    Object.assign(permissions, changes)
  }

  function setCameraStatus({ authorized, denied }: ScannerStatus) {
    setPermissions({ cameraPermission: authorized, cameraPermissionDenied: denied })
  }

  /** Requests the location permission, or opens the phone's settings if the OS no longer allows a prompt. */
  async function openLocationPermission(): Promise<void> {
    const { device, locationPermissions } = usePhone()
    const { locationPermission } = permissions
    const isFirstRequest =
      locationPermission === false && device.platform !== 'Android' && !safeLocalStorage.get(LOCATION_REQUESTED_KEY)
    if (locationPermission !== locationPermissions.CAN_ASK && !isFirstRequest)
      return locationPermissions.openLocationPermissionSettings()
    safeLocalStorage.set(LOCATION_REQUESTED_KEY, true)
    await locationPermissions.requestLocationPermission()
  }

  return {
    ...toRefs(permissions),
    hasLocationPermissions: computed(
      () => permissions.locationPermission === 'always' || permissions.locationPermission === 'when-in-use',
    ),
    isLocationPermissionEnabled: computed(() =>
      Boolean(permissions.bluetoothStatus && permissions.locationPermission && permissions.locationStatus),
    ),
    setPermissions,
    openLocationPermission,
    /** Prompts the user for camera access. */
    openCameraPermission: async () => setCameraStatus(await usePhone().qrScanner.checkCameraPermission()),
    /** Reads the camera permission without prompting. */
    cameraPermissionStatus: async () => setCameraStatus(await usePhone().qrScanner.getStatus()),
  }
})

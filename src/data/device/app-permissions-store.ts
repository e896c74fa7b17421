import { defineStore } from 'pinia'
import { computed, reactive, toRefs } from 'vue'
import { usePhone, type ScannerStatus } from '../../base/phone'
import { safeLocalStorage } from '../../base/storage'

const ASKED = 'requestLocationPermission'

/** What the phone lets the app do; null until that is known. */
export const useAppPermissions = defineStore('appPermissions', () => {
  const permissions = reactive({
    /** "always", "when-in-use" or another answer of the phone. */
    locationPermission: null as unknown,
    bluetoothStatus: null as boolean | null,
    locationStatus: null as boolean | null,
    nearByDeviceStatus: null as boolean | null,
    cameraPermission: false,
    cameraPermissionDenied: false,
    /** The user put a prompt off. */
    maybeLater: false,
  })

  function setPermissions(changes: Partial<typeof permissions>) {
    Object.assign(permissions, changes)
  }

  function setCameraStatus({ authorized, denied }: ScannerStatus) {
    setPermissions({ cameraPermission: authorized, cameraPermissionDenied: denied })
  }

  /** Asks for the location, or leads to the phone's settings where the system lets nobody ask any more. */
  async function openLocationPermission(): Promise<void> {
    const { device, locationPermissions } = usePhone()
    const { locationPermission } = permissions
    const isUnasked = locationPermission === false && device.platform !== 'Android' && !safeLocalStorage.get(ASKED)
    if (locationPermission !== locationPermissions.CAN_ASK && !isUnasked)
      return locationPermissions.openLocationPermissionSettings()
    safeLocalStorage.set(ASKED, true)
    await locationPermissions.requestLocationPermission()
  }

  return {
    ...toRefs(permissions),
    isLocationPermissionEnabled: computed(() =>
      Boolean(permissions.bluetoothStatus && permissions.locationPermission && permissions.locationStatus),
    ),
    setPermissions,
    openLocationPermission,
    /** Asks for the camera. */
    openCameraPermission: async () => setCameraStatus(await usePhone().qrScanner.checkCameraPermission()),
    /** Only looks. */
    cameraPermissionStatus: async () => setCameraStatus(await usePhone().qrScanner.getStatus()),
  }
})

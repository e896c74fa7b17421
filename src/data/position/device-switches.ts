import { usePhone } from '../../base/phone'
import { useAppPermissions } from '../device/app-permissions-store'

/** Keeps the location and camera permissions in the store current. Resolves once the former is known. Never rejects. */
export async function watchLocationSwitches(): Promise<void> {
  const phone = usePhone()
  const plugin = phone.locationPermissions
  const permissions = useAppPermissions()
  const setPermission = (locationPermission: unknown) => permissions.setPermissions({ locationPermission })
  const setStatus = (locationStatus: boolean) => permissions.setPermissions({ locationStatus })
  function refresh() {
    // Not awaited: some scanners never report their status.
    if (!permissions.cameraPermission) permissions.cameraPermissionStatus().catch(console.warn)
    return Promise.allSettled([
      plugin.locationPermissionStatus().then(setPermission),
      plugin.isEnabled().then(setStatus),
    ])
  }

  plugin.listenLocationPermissionChange(setPermission)
  plugin.listenLocationStatusChange(setStatus)
  // The user may have changed the phone's settings while the app was in the background.
  phone.onResume(() => void refresh())
  await refresh()
}

/** Keeps the Bluetooth and nearby-device states in the store current. */
export function watchBluetoothSwitches() {
  const plugin = usePhone().bluetoothPermissions
  const permissions = useAppPermissions()
  const setNearby = (nearByDeviceStatus: boolean | null) => permissions.setPermissions({ nearByDeviceStatus })
  function setBluetooth(bluetoothStatus: boolean) {
    permissions.setPermissions({ bluetoothStatus })
    if (!permissions.nearByDeviceStatus) plugin.isNearbyDeviceEnabled().then(setNearby, console.warn)
  }

  plugin.listenBluetoothStatusChange(setBluetooth)
  plugin.listenNearByDeviceStatusChange(setNearby)
  plugin.isEnabled().then(setBluetooth, console.warn)
}

/*
 * Connects the pure rules of `autoLocationState` to the device. A computed gathers permissions,
 * service states and position data into the inputs, and a tap looks up the current state's actions
 * in `handlers` and runs them. The handlers return nothing to the row: it changes only when the
 * values read by the computed change.
 */
import { computed } from 'vue'
import { trackEvent } from '../../../../base/analytics'
import { usePhone } from '../../../../base/phone'
import { useAppPermissions } from '../../../../data/device/app-permissions-store'
import { useDevicePermissions } from '../../../../data/position/device-permissions'
import { useIndoorPosition } from '../../../../data/position/indoor-position-store'
import { useSuggestedCoordinates } from '../../../../data/position/suggested-coordinates-store'
import { autoLocationState, type AutoLocationAction } from './auto-location-state'

const trackPrompt = (type: string) => trackEvent('Permissions prompt clicked', { 'Prompt type': type })

/** The state of the auto-location row, and its tap handler. */
export function useAutoLocation() {
  const phone = usePhone()
  const permissions = useAppPermissions()
  const { hasLocationPermissions, locationStatus, bluetoothStatus, nearByDeviceStatus, isBeaconInRange } =
    useDevicePermissions()
  const isAndroid = phone.device.platform === 'Android'
  // `parseInt` keeps the major version, so '12.1' counts as 12. An unreadable version gives NaN,
  // which compares as false.
  const isAndroid12 = isAndroid && parseInt(phone.device.version, 10) >= 12
  // A function, so that each call reads the current permission; inside the computed this also
  // makes the permission a dependency.
  const lacksNearbyPermission = () => isAndroid12 && !nearByDeviceStatus.value

  const state = computed(() =>
    autoLocationState({
      provider: useIndoorPosition().provider,
      hasLocationPermissions: hasLocationPermissions.value,
      locationStatus: Boolean(locationStatus.value),
      hasBluetoothNearByDevice: Boolean(bluetoothStatus.value) && !lacksNearbyPermission(),
      isAndroid12,
      isBeaconInRange: isBeaconInRange.value,
      cameraPermission: permissions.cameraPermission,
      accuracyLevel: useSuggestedCoordinates().accuracyLevel,
    }),
  )

  // A prompt that fails or is refused leaves the row as it is, so rejections need no handling.
  function enableLocationPermissionManager() {
    permissions.openLocationPermission().catch(() => {})
    // The app's permission is requested on every tap, but the prompt for location services is
    // tracked and shown only while they are off.
    if (locationStatus.value) return
    trackPrompt('Enable Auto Location')
    phone.locationPermissions.enable()
  }

  function openBluetoothPermissions() {
    // One tap shows at most one of the two prompts: the nearby-device permission has its turn once
    // Bluetooth is on. On other platforms neither branch applies.
    if (isAndroid && !bluetoothStatus.value) {
      trackPrompt('Turn on Blue Tooth')
      phone.bluetoothPermissions.enable()
    } else if (lacksNearbyPermission()) {
      trackPrompt('Turn on NearByDevice')
      phone.bluetoothPermissions.nearbyDevice()
    }
  }

  function enableCameraPermission() {
    if (permissions.cameraPermissionDenied) phone.qrScanner.openSettings()
    else permissions.openCameraPermission().catch(() => {})
  }

  const handlers: Record<AutoLocationAction, () => void> = {
    location: enableLocationPermissionManager,
    bluetooth: openBluetoothPermissions,
    camera: enableCameraPermission,
  }
  return { state, handleClick: () => state.value.actions.forEach(action => handlers[action]()) }
}

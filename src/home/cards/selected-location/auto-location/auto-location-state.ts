/*
 * Turns the state of permissions and device services into the row's icon, message and tap actions.
 * `autoLocationState` requires the location permission first, then chooses by provider: 'SIGNIFY'
 * looks its state up in a table, while every other value, null included, follows the beacon rules.
 * Nothing here touches the device; the result only names the actions, and the caller runs them.
 */
import { texts } from './texts'

export type AutoLocationAction = 'location' | 'bluetooth' | 'camera'

/**
 * `icon` and `callToAction` may be missing and `actions` may be empty, as in `NOT_AVAILABLE`,
 * where a tap does nothing.
 */
export interface AutoLocationState {
  icon?: 'navigation' | 'blueDot' | 'camera'
  message: string
  callToAction?: string
  /** A tap runs these in order. */
  actions: readonly AutoLocationAction[]
}

export interface AutoLocationInputs {
  provider: string | null
  hasLocationPermissions: boolean
  /** Whether location services are on. */
  locationStatus: boolean
  /** Bluetooth is on and, from Android 12, the nearby-device permission is given. */
  hasBluetoothNearByDevice: boolean
  isAndroid12: boolean
  isBeaconInRange: boolean
  /**
   * Read only for 'SIGNIFY', like `accuracyLevel`; `isAndroid12` and `isBeaconInRange` are read
   * only for the other providers.
   */
  cameraPermission: boolean
  accuracyLevel: unknown
}

const OFF: AutoLocationState = {
  icon: 'navigation',
  message: texts.provideLocationSuggestions,
  callToAction: texts.enableAutoLocation,
  actions: ['location'],
}
const NOT_AVAILABLE: AutoLocationState = { message: texts.autoLocationNotAvailable, actions: [] }
const active = (message: string): AutoLocationState => ({ icon: 'blueDot', message, actions: ['location'] })
/**
 * `actions` must follow the spread, or the single 'location' action from `active` would replace
 * it.
 */
const needsBluetooth = (callToAction: string): AutoLocationState => ({
  ...active(texts.gpsActive),
  callToAction,
  actions: ['location', 'bluetooth'],
})
const needsCamera = (message: string): AutoLocationState => ({
  icon: 'camera',
  message,
  callToAction: texts.cameraBetterLocationAccuracy,
  actions: ['camera'],
})

/** Keyed by three digits: camera permission (0 or 1), Bluetooth (0 or 1), accuracy (2 high, 1 medium, else 0). */
const signifyLocationStateMap: Partial<Record<string, AutoLocationState>> = {
  '000': needsCamera(texts.gpsActive),
  '010': needsCamera(texts.gpsActive),
  '011': needsCamera(texts.bluetoothActive),
  '100': needsBluetooth(texts.bluetoothBetterLocationAccuracy),
  '102': active(texts.vlcActive),
  '110': active(texts.gpsActive),
  '111': active(texts.bluetoothActive),
  '112': active(texts.vlcActive),
}

function lightingState({
  locationStatus,
  cameraPermission,
  hasBluetoothNearByDevice,
  accuracyLevel,
}: AutoLocationInputs) {
  if (!locationStatus) return OFF
  const accuracy = accuracyLevel === 'HIGH' ? 2 : accuracyLevel === 'MEDIUM' ? 1 : 0
  // For example, no camera, Bluetooth on and 'MEDIUM' give '011', the camera prompt with the
  // Bluetooth message. A combination missing from the map, such as '101', falls back to `OFF`.
  return signifyLocationStateMap[[cameraPermission, hasBluetoothNearByDevice, accuracy].map(Number).join('')] ?? OFF
}

function beaconState({ locationStatus, hasBluetoothNearByDevice, isBeaconInRange, isAndroid12 }: AutoLocationInputs) {
  // With location services off, the offer to enable them appears only while a beacon is in range.
  if (!locationStatus) return isBeaconInRange ? OFF : NOT_AVAILABLE
  if (hasBluetoothNearByDevice) return active(isBeaconInRange ? texts.bluetoothActive : texts.gpsActive)
  return needsBluetooth(
    isAndroid12 ? texts.bluetoothNearByBetterLocationAccuracy : texts.bluetoothBetterLocationAccuracy,
  )
}

/** The auto-location row's status, and the actions that a tap runs to enable missing permissions or services. */
export function autoLocationState(inputs: AutoLocationInputs): AutoLocationState {
  if (!inputs.hasLocationPermissions) return OFF
  return inputs.provider === 'SIGNIFY' ? lightingState(inputs) : beaconState(inputs)
}

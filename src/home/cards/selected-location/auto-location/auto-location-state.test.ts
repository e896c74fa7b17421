/*
 * Tests which text the auto-location row shows and which permissions a tap on it requests. Each
 * case changes a few inputs of a state in which everything is on, so a row lists just what
 * differs.
 */
import { expect, test } from 'vitest'
import { autoLocationState, type AutoLocationInputs } from './auto-location-state'
import { texts } from './texts'

/**
 * With these inputs unchanged, the row reports active Bluetooth.
 */
const allOn: AutoLocationInputs = {
  provider: 'INFSOFT',
  hasLocationPermissions: true,
  locationStatus: true,
  hasBluetoothNearByDevice: true,
  isAndroid12: false,
  isBeaconInRange: true,
  cameraPermission: true,
  accuracyLevel: 'HIGH',
}
/**
 * Named like the input field, so that the rows can use it in shorthand.
 */
const provider = 'SIGNIFY'
const noBluetooth = { hasBluetoothNearByDevice: false }

// With the location status off, a beacon in range still leads to an offer to enable it, but
// without one nothing can be requested. `isAndroid12` changes the text and not the request. For
// the second provider the accuracy level matters: at MEDIUM the row names Bluetooth instead of
// VLC.
test.each<[Partial<AutoLocationInputs>, keyof typeof texts, string]>([
  [{}, 'bluetoothActive', 'location'],
  [{ isBeaconInRange: false }, 'gpsActive', 'location'],
  [{ hasLocationPermissions: false }, 'enableAutoLocation', 'location'],
  [{ locationStatus: false }, 'enableAutoLocation', 'location'],
  [{ locationStatus: false, isBeaconInRange: false }, 'autoLocationNotAvailable', ''],
  [noBluetooth, 'bluetoothBetterLocationAccuracy', 'location,bluetooth'],
  [{ ...noBluetooth, isAndroid12: true }, 'bluetoothNearByBetterLocationAccuracy', 'location,bluetooth'],
  [{ provider }, 'vlcActive', 'location'],
  [{ provider, accuracyLevel: 'MEDIUM' }, 'bluetoothActive', 'location'],
  [{ provider, accuracyLevel: 'LOW', cameraPermission: false }, 'cameraBetterLocationAccuracy', 'camera'],
  [{ provider, ...noBluetooth, accuracyLevel: 'MEDIUM' }, 'enableAutoLocation', 'location'],
  [{ provider, locationStatus: false }, 'enableAutoLocation', 'location'],
])('with %j the row says %s and a tap requests "%s"', (inputs, text, expectedActions) => {
  const { message, callToAction, actions } = autoLocationState({ ...allOn, ...inputs })
  // A call to action takes precedence over the message. The actions are joined with commas, so
  // their order counts and an empty string means that there are none.
  expect([callToAction ?? message, actions.join()]).toEqual([texts[text], expectedActions])
})

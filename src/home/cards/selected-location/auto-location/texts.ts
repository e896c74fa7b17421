/**
 * Holds the messages and calls to action of the auto-location row. `as const` gives each text its
 * literal type and makes the properties read-only, so a state can use them but not reassign them.
 */
export const texts = {
  setLocationToAuto: 'Set location to auto',
  bluetoothActive: 'Bluetooth Auto Location: Active',
  gpsActive: 'GPS Auto Location: Active',
  vlcActive: 'Lighting Auto location: Active',
  enableAutoLocation: 'Enable Auto Location',
  provideLocationSuggestions: 'Auralo can provide location suggestions',
  autoLocationNotAvailable: 'Auto Location Not Available',
  bluetoothNearByBetterLocationAccuracy: 'Turn On Bluetooth and NearBy Device for better location accuracy',
  bluetoothBetterLocationAccuracy: 'Turn On Bluetooth for better location accuracy',
  cameraBetterLocationAccuracy: 'Turn On Camera for better location accuracy',
} as const

/**
 * Wording for the kiosk screen. `location` has placeholders for the building and floor names, and
 * `scanToGet` contains an HTML line break, which would show as a tag if rendered as plain text.
 */
export const texts = {
  noFloorSelected: 'No Floor Selected',
  setLocation: 'Set a location in normal Auralo mode before entering Kiosk Mode.',
  location: '{ buildingName } - Floor { floorName }',
  findUs: 'Or find us on',
  scanToGet: 'Scan to get Auralo on<br> your mobile device now!',
  deskHelpText: 'Find an available desk and go there to take it.',
  roomHelpTextShow: 'See available meeting rooms here, too.',
  roomHelpText: 'See available meeting rooms here.',
  appStore: 'Download on the App Store',
  googlePlay: 'Android app on Google Play',
} as const

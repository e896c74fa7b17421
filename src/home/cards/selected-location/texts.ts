/**
 * Holds texts of the location card, with placeholders in braces.
 */
export const texts = {
  card: 'Selected Location Card',
  locationName: '{locationName} - Floor {floorName}',
  setLocationActions: 'Set a location to use your building actions.',
  temperature: 'Temperature',
  lighting: 'Light and Shade',
} as const

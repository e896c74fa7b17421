/**
 * English texts for directions; names in braces, such as {floor}, are parameters for t().
 */
export const texts = {
  errorNotFound: 'Sorry, no path could be found between the locations',
  label_from: 'From',
  label_to: 'To',
  output: '{name}, {building} - Floor {floor}',
  floorOutput: '{building} - Floor {floor}',
  currentLocation: 'Current Location',
  emergencyExitOutput: 'Emergency Exit',
} as const

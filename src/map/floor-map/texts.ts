/**
 * Holds the floor map's English wording; the toast for a tap outside all zones passes two entries
 * through `t`.
 */
export const texts = {
  floorPlan: 'Floor plan',
  zoomIn: 'Zoom in',
  zoomOut: 'Zoom out',
  locationError: 'Uh oh! Auralo could not confirm your new location.',
  keepPreviousLocation: 'Your location will remain where it was previously.',
  okStatus: 'OK',
  auraloNotAvailable: 'Auralo is not available in this location',
  selectAnotherLocation: 'Select another location on the map',
} as const

export const sameInOtherLanguages = ['OK']

/**
 * English strings for selecting a location; `usePlacePath` translates the prompts and floor label.
 */
export const texts = {
  region: 'Current location',
  selectBuilding: 'Select Building',
  selectFloor: 'Select Floor',
  selectLocation: 'Select Location',
  floor: 'Floor',
} as const

export const sameInOtherLanguages = [texts.region]

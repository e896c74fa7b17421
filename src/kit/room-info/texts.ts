/**
 * Holds the location line, with two named slots in braces.
 */
export const texts = {
  floorAndBuilding: 'Floor { floorInfo } - { buildingInfo }',
} as const

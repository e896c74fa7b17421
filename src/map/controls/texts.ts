/**
 * Holds the English texts of the floor and layer controls; names in braces are placeholders.
 */
export const texts = {
  floors: 'Floors',
  floorName: 'Floor { floorName }',
  higherFloors: 'Show higher floors',
  lowerFloors: 'Show lower floors',
  campusBuilding: '{recentBuildingName}, Floor {recentFloorName}',
  viewMap: 'VIEW MAP',
  toggleMapLayers: 'Toggle map layers and view legend here.',
} as const

/**
 * Labels of the default search view. `locationsOnFloor` expects a floor name for its placeholder,
 * and `savedAndRecentLocations` contains an HTML line break.
 */
export const texts = {
  skipSearchResults: 'Skip to Search Results',
  myLocations: 'My Locations',
  edit: 'Edit',
  savedAndRecentLocations: 'Your saved and recent locations<br> will appear here.',
  locationsOnFloor: 'Locations on Floor {floorName}',
  tabs: {
    buildings: 'Buildings',
    floors: 'Floors',
    locations: 'Locations',
    rooms: 'Rooms',
    desks: 'Desks',
    neighborhoods: 'Neighborhoods',
    amenities: 'Amenities',
    coworkers: 'Coworkers',
  },
} as const

export const texts = {
  srSearchLabel: 'Search',
  srClearSearch: 'Clear search term',
  srToggleSearch: 'Toggle search results',
  searchGetDirections: 'Go to Directions Page',
  placeholders: {
    searchBuilding: 'Search for a building, floor, or location',
    buildings: 'Search for a building',
    floors: 'Search for a floor',
    locations: 'Search for a location',
    rooms: 'Search for a room',
    desks: 'Search for a desk',
    amenities: 'Search for an amenity',
    coworkers: 'Search for a coworker',
    neighborhoods: 'Search for a neighborhood',
  },
} as const

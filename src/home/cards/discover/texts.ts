/**
 * Labels for the discover card, with one entry named after each tile's filter.
 */
export const texts = {
  searchCard: 'Search Card',
  discover: 'Discover',
  buildings: 'Buildings',
  floors: 'Floors',
  locations: 'Locations',
  rooms: 'Rooms',
  desks: 'Desks',
  amenities: 'Amenities',
  neighborhoods: 'Neighborhoods',
} as const

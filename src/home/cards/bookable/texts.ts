/**
 * Holds the English texts of the room and desk cards, with separate titles and empty messages
 * under the same keys as `BookableKind`.
 */
export const texts = {
  tileCTA: 'Book now',
  floor: 'Floor {name}',
  openSearchLink: 'See all',
  tryAnotherFloorLink: 'Try another floor',
  rooms: {
    title: 'Available Rooms',
    noResults: 'There are no available rooms to book on your selected floor.',
    noCurrentResults: 'There are currently no available rooms to book on your selected floor.',
  },
  desks: {
    title: 'Available Desks',
    noResults: 'There are no available desks to book on your selected floor.',
  },
} as const

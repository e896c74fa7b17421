/**
 * English texts of the parking cards, with literal types because of `as const`.
 */
export const texts = {
  parkingListCard: 'Parking List Card',
  eChargeParking: 'eCharging points available',
  normalParking: 'Parking spaces available',
  cardTitle: 'Parking availability',
  viewMore: 'View More',
  back: 'Back',
  availableSpaces: 'Available Spaces',
  getDirections: 'Get Directions',
} as const

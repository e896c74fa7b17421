/**
 * Holds the table card's label for seeing more.
 */
export const texts = {
  seeMore: 'See More',
} as const

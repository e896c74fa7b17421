/**
 * Holds the English headline for the social media links.
 */
export const texts = {
  shareHeadline: 'Share via social media',
} as const

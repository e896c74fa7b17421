/**
 * Holds the English texts for an amenity's picture and page preview.
 */
export const texts = {
  pagePreviewCaption: 'View Full Page',
  picture: 'image of amenity',
  back: 'Back',
} as const

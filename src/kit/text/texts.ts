/**
 * Holds the English wording for showing a text in full.
 */
export const texts = {
  wholeText: 'Whole text',
} as const

/**
 * Holds the English wording for the lighting illustration.
 */
export const texts = {
  lighting: 'Via-Lighting Illustration',
} as const

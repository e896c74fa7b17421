/**
 * Holds the controls' text; `as const` keeps its literal type.
 */
export const texts = {
  loading: 'Loading',
} as const

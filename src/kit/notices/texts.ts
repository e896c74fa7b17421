/**
 * Holds the wording for failed loading and for trying again.
 */
export const texts = {
  notLoaded: 'This could not be loaded.',
  tryAgain: 'Try Again',
} as const

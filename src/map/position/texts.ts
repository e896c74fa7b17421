/**
 * Holds the text for the action that locates the user.
 */
export const texts = {
  locateMe: 'Locate me',
} as const

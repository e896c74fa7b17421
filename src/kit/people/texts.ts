/**
 * Holds the message for a user search without any match.
 */
export const texts = {
  couldNotFindUser: 'Could not find any user',
} as const

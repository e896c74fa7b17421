/**
 * Wording of the error shown when a floor's data fails to load.
 */
export const texts = {
  floorDataError: 'Error loading floor data.',
  contactAdministrator: 'Please contact your administator.',
} as const

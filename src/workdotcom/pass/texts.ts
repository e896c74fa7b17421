/**
 * Holds the entry pass's English texts; each must match its key in this folder's translation
 * tables to the letter.
 */
export const texts = {
  description:
    'You’ve completed your day of health survey and your entry pass has been confirmed and is now viewable. Please arrive to the office within your assigned arrival time window and present this pass to enter your office.',
  cancelEntryPass: 'Cancel Entry Pass',
  cancellingShift: 'Your shift is being cancelled',
  shift: 'Shift:',
  arrivalTimeWindow: 'Arrival Time Window:',
} as const

/**
 * Holds the calendar's texts; the list of weekdays starts with Monday.
 */
export const texts = {
  srPrevMonth: 'Previous Month',
  srNextMonth: 'Next Month',
  srSelected: 'selected',
  weekdays: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'],
} as const

export const texts = {
  srPrevMonth: 'Previous Month',
  srNextMonth: 'Next Month',
  srSelected: 'selected',
} as const

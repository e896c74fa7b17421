/**
 * Wording for choosing dates and times. The {deskStart} and {deskEnd} placeholders are part of the
 * contract with whatever fills them in.
 */
export const texts = {
  labelDates: 'Dates',
  labelDate: 'Date',
  labelTime: 'Time',
  labelStartTime: 'Start time',
  labelEndTime: 'End time',
  valueAny: 'Anytime',
  tooltipTimezones: "All times shown are in the building's timezone",
  srDateHelper: 'Selecting a start time may update the available end time options to ensure all options are valid.',
  deskBookingHours: 'Desk booking hours are from {deskStart} to {deskEnd}',
  buttonPrimary: 'Done',
  buttonSecondary: 'Clear',
} as const

/**
 * Refers to entries of `texts`, so rewording a label changes this list too.
 */
export const sameInOtherLanguages = [texts.labelDates, texts.labelDate]

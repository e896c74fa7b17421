/**
 * English texts of the menu card, along with the locale code `langLocale`, which is not a wording.
 * `as const` keeps each value's literal type.
 */
export const texts = {
  title: 'Daily Menu',
  noResults: "We're sorry, there are no dishes for the selected date",
  internal: 'Internal',
  external: 'External',
  hideModal: 'Return to home',
  menuItem: 'Menu Item',
  lastUpdated: 'Last Updated:',
  availableSeats: 'Seats currently available',
  activity: 'Activity:',
  notBusy: 'Not very busy',
  busy: 'Somewhat busy',
  veryBusy: 'Very busy',
  location: 'Location',
  date: 'Date',
  moreInformation: 'More information',
  langLocale: 'en-US',
} as const

/**
 * Refers to the entry itself, so a new wording of it applies here too.
 */
export const sameInOtherLanguages = [texts.date]

/**
 * Holds the home card's English texts, which are also the keys of this folder's translation
 * tables: rewording one orphans its translations.
 */
export const texts = {
  officeReservation: 'Office Reservation',
  workdotcomSignIn: 'Work.com Sign In',
  signIn: 'Sign In',
  scheduleVisits: 'Schedule Visits',
  viewPasses: 'View Entry Passes',
  messageSignIn: 'Sign into Work.com now to schedule when you’ll be coming into the office.',
  messageReservation:
    'Coming to the office? Schedule your office visits now by completing your health surveys and then scheduling your shifts.',
} as const

/**
 * Wording for finding coworkers and showing them on the map, with each value kept as a readonly
 * literal type. The plural reservation text carries a `{count}` placeholder; the singular has
 * none.
 */
export const texts = {
  seeWhoIsHere: "See who's here",
  tapACoworker: 'Tap a coworker to be redirected to their location',
  editSelections: 'Edit selections',
  whoIsHereToday: 'Who is here today',
  selectUpTo5: 'Select up to 5 coworkers to view on map',
  couldNotFindResults: 'We could not find any results',
  anErrorHasHappened: 'An error has happened, please try again',
  confirmSelection: 'Confirm selection',
  close: 'Close',
  locateSpecificCoworkers: 'Locate specific coworkers',
  upcomingReservation: 'upcoming reservation',
  upcomingReservations: '{count} upcoming reservations',
} as const

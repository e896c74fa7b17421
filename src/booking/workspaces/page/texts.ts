/**
 * Wording for the workspace reservation page, kept as constants and looked up by key.
 * `sendCancelRequest` and `showReserveSuccess` translate the two toast titles without parameters,
 * so a placeholder added to either would need a value there. The other texts with names in braces,
 * such as `{remaining} out of {total}`, need values under those same names. `tooltip` is a string
 * of HTML, so its tags must survive any rewording or translation.
 */
export const texts = {
  introText:
    "Reserve when you're planning to come into the office, and secure a safe workspace in the area you select below.",
  instructions: 'Select a date to make or view a reservation',
  srDatepickerInstructions: 'Selecting a date will load the available bookings for that day.',
  noDateSelected: 'Select a date to view bookings.',
  noBookableSpots: "You don't have access to book a workspace in this location.",
  existingBooking: "You've reserved a workspace in {building} for {date}",
  availableBookings: 'Available Workspaces for {date}',
  aboutReservations: 'About reservations',
  tooltip:
    '<p>Office areas have reduced capacity in order to meet local safely distanced and cleaned workspaces available per area.<p/><p>Reservations do not guarantee a specific workspace, which are first-come-first-serve.<p/><p>Follow all employer guidelines prior to and upon arrival.</p>',
  yourBooking: 'Your Reservation',
  removeBooking: 'Remove',
  floorFilterLabel: 'Floor',
  floorFilterSrInstructions:
    'Upon selecting a new floor the list of workspaces below will be updated to show only results from that floor.',
  filterAll: 'All',
  capacity: '{remaining} out of {total} workspaces available',
  book: 'Reserve',
  toastSuccessReserved: 'Your booking has been confirmed!',
  toastSuccessCancel: 'Your booking has been cancelled.',
} as const

/**
 * Holds fixed English texts about workspace bookings; `{spotName}` has the placeholder form that
 * `fillPlaceholders` replaces.
 */
export const texts = {
  workspaceTitle: 'Workspace Reservations',
  noBookingBody: 'Planning to come into the office? Reserve a safe workspace in your building.',
  bookingBody: "You've reserved a workspace in {spotName} for today",
  buttonSeeSchedule: 'See Reservation Schedule',
  desksTitle: 'Scheduled Desk Bookings',
  seeAll: 'See all',
} as const

/**
 * Strings for coworker results. Texts with `{count}` receive the number in translation, whereas
 * the singular ones get "1" put in front by `describeBookingCount`.
 */
export const texts = {
  reservation: 'reservation',
  reservations: '{count} reservations',
  noReservations: 'No upcoming reservations',
  upcomingReservation: 'upcoming reservation',
  upcomingReservations: '{count} upcoming reservations',
  isNotSharingTheirLocation: "isn't sharing their location",
  preferredDays: 'Preferred days in office:',
  notAvailable: 'Not available',
  floor: 'Floor',
  seeOnMap: 'SEE ON MAP',
  seeWorkspace: 'See workspace',
  noWorkspace: 'No workspace',
} as const

/**
 * Holds the English texts of the booking list, its toasts and the prompt for cancelling a room.
 * Callers fill the placeholders in braces by name, so renaming one means changing its callers too.
 * `translateMeetingTitle` compares titles with `reservationViaAuralo`, so its wording has to match
 * what the server writes.
 */
export const texts = {
  upcomingRooms: 'Upcoming Booked Rooms in Auralo',
  noRoomBookings: 'You currently have no upcoming booked rooms in Auralo.',
  bookRoom: 'Book a room',
  bookDesk: 'Book a desk',
  cancelEvent: 'Cancel<span class="visually-hidden"> this event</span>',
  editEvent: 'Edit<span class="visually-hidden"> this event</span>',
  roomLocation: '{room} • {building} • Floor {floor}',
  reservationViaAuralo: "{organizer}'s Reservation via Auralo",
  bookingRemoved: 'The booking "{title}" from {startDate} to {endDate} has been cancelled.',
  somethingWrong: 'Oops! Something went wrong.',
  contactSupport: 'Contact Customer Support if this persists.',

  title: 'You are about to cancel this room booking.',
  question: 'Would you like to cancel your booking for {roomName}?',
  remove: 'Yes, cancel this room booking.',
  keep: "No, I'll keep my existing booking.",
} as const

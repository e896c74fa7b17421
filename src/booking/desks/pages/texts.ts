/**
 * Holds the English wording of the desk pages in one constant object. Names in braces, such as
 * `{hour}`, are plain text here, so a string that has them must be filled in before it is shown.
 * The three long check-in hints differ only in how they state the period: 90 minutes fit the first
 * with 1 and 30, 120 minutes fit the second with 2, and 45 minutes fit the third.
 */
export const texts = {
  none: 'None',
  newBooking: 'New Booking',
  bookings: 'Bookings',
  myBookings: 'My Bookings',
  bookedFor: 'Booked for',
  noBookings: 'No upcoming bookings of this desk.',
  bookingDuration: 'Booked for {duration}',
  buttonCancel: 'Cancel booking',
  buttonEdit: 'Edit booking details',
  buttonCheckIn: 'Check-in',
  checkInStarts: 'Booking Confirmation: Starts at {checkInStartTime}',
  aboutCheckIn: 'About the booking confirmation',
  checkInHoursAndMinutes:
    'If you book this desk, you will be required to confirm the booking on the day of the booking (confirmation period begins {hour} hour(s) and {min} minute(s) prior to the booking of start time). If you do not confirm the booking, the booking will be canceled. This ensures that the desk will be available for anyone who might need to book this desk',
  checkInHours:
    'If you book this desk, you will be required to confirm the booking on the day of the booking (confirmation period begins {hour} hour(s) prior to the booking of start time). If you do not confirm the booking, the booking will be canceled. This ensures that the desk will be available for anyone who might need to book this desk',
  checkInMinutes:
    'If you book this desk, you will be required to confirm the booking on the day of the booking (confirmation period begins {min} minute(s) prior to the booking of start time). If you do not confirm the booking, the booking will be canceled. This ensures that the desk will be available for anyone who might need to book this desk',
} as const

/**
 * Holds the wording of the desk booking prompt and its toasts. `as const` gives each entry its
 * literal type and makes it read-only to the compiler, while names in braces, such as `{desk}`,
 * mark placeholders to fill.
 */
export const texts = {
  conflictTitle: "You've already booked another desk for the selected days",
  conflictDescription: 'Would you like to cancel the following reservations and book this desk instead?',
  replaceBookings: 'Yes, book this desk instead',
  keepBookings: 'No, keep the bookings',
  deskToastSuccessCancel: 'Your desk booking has been cancelled',
  deskToastSuccessUpdate: 'Your desk booking has been updated',
  deskToastSuccessReserve: 'Your desk booking has been confirmed',
  deskOverlapErrorMessage: 'Desk Booking is not completed!',
  deskOverlapErrorDescription: 'Conflicts with booking at: {building}_{floor}_{desk}',
  deskOverlapShortErrorDescription: 'Conflicts with booking at: {desk}',
} as const

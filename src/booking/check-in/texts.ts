/**
 * Holds the wording for check-in, its reminder and the cancellation of a desk booking. Names in
 * braces, such as {desk} or {time}, are placeholders, so a renamed one has to change at its
 * callers too. `reminderBody` contains markup, which would show as plain characters if it were not
 * rendered as HTML.
 */
export const texts = {
  floorName: 'Floor {floorName}',
  checkIn: 'Check-In',
  checkedIn: 'You have checked-in successfully.',
  reminderTitle: 'Reservation Reminder',
  reminderBody: 'Please check-in to your reservation for <strong> {desk} on {floor} at {time} today.</strong>',
  reminderDeadline: 'If you do not check in by {time} it will be cancelled.',
  reminderHint: "If you no longer need this desk, please cancel so it's available for others to use.",
  cancelReservation: 'Cancel Reservation',
  successTitle: 'Desk Check-in Successful',
  successBody: 'You have successfully checked-in to your desk booking for {desk}, {floor}, {building}.',
  viewDetails: 'View booking details',
  seeOnMap: 'See on map',
  toastSuccessCancel: 'Your desk booking has been cancelled.',
  cancelledTitle: 'Desk Booking canceled',
  cancelledBody: 'You have canceled your desk booking for {desk}, {floor}, {building}.',
  autoCancelledBody:
    'Your desk booking for {desk} has been canceled because you did not confirm the booking within the confirmation time window',
  bookAnotherDesk: 'Book another desk',
  ok: 'OK',
} as const

/**
 * Lists the wording itself, not its key: "OK" repeats the value of `ok` above, so the two have to
 * change together.
 */
export const sameInOtherLanguages = ['OK']

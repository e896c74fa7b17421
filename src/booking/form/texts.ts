/**
 * Holds the labels and messages of the booking form, with braces marking placeholders to fill.
 */
export const texts = {
  selectDate: 'Select Date',
  startTime: 'Start time',
  endTime: 'End time',
  done: 'Done',
  buildingInfo: '{buildingName} - Floor {floorName}',
  neighborhood: 'Neighborhood',
  newBooking: 'New Booking',
  notFoundHeader: 'The booking was not found or has expired.',
  edit: 'edit',
  remove: 'remove',
} as const

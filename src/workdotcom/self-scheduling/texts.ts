/**
 * Holds the wording for picking a day and a start time and booking an open shift; names in braces
 * mark where a time, an arrival window or a count goes.
 */
export const texts = {
  datesInfo: 'Select a day for your in-office shift.',
  shiftStart: 'Shift start: {startTime}',
  noShiftScheduled: 'No shift scheduled.',
  srRejectShift: 'Reject shift',
  srShiftsPage: 'View shift passes',
  shiftsInfo: 'Select a start time to see available work locations.',
  searchResultsLabel: 'Available shifts at your locations',
  selectStartTime: 'Select a start time',
  reserveShift: 'Book Shift',
  noShifts: 'No open shifts are available for the selected time.',
  arrivalWindow: 'Arrival window: { arrivalWindow }',
  openShifts: '({shiftCount} open shifts)',
} as const

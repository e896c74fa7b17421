/**
 * Holds the wording for choosing a date range and submitting availability. Names in braces, such
 * as {shiftCount} and { dueDateString }, are slots for values. The availabilitySubmitted text
 * contains a span element, so it is markup and not plain text like its neighbours.
 */
export const texts = {
  description: 'Select a date-range from the available choices to schedule your in-office shifts.',
  selfSchedulingMode: 'Self scheduling ({shiftCount} scheduled)',
  managedSchedulingMode: 'Managed scheduling',
  multipleLocations: 'Multiple locations',
  header: 'Schedule Availability:',
  dueDate: 'Please select and submit your availability for the listed date range by { dueDateString }',
  selectStartTime: 'Select start time',
  selectDays: 'Select days',
  submitResponse: 'Submit response',
  noAvailabilityRequests:
    'You have no open availability requests. Complete wellness surveys to confirm your elligibility.',
  availabilitySubmitted:
    "Your shift request has been submitted. View the status of your requests in the <span class='workdotcom-availability-page__modal-body--highlight'>Approved Shifts / Passes</span> section.",
  viewShifts: 'View available shifts',
  confirm: 'Got it',
} as const

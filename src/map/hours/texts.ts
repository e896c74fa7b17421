/**
 * Labels and instructions for choosing a day, start and end times and coworkers, as plain strings
 * without placeholders.
 */
export const texts = {
  today: 'Today',
  fromLabel: 'from',
  toLabel: 'to',
  select: 'Select',
  coworkersLabel: 'Coworkers',
  datepickerInstructions: 'Select a date to see who is here',
  srStartTimeInstructions: 'Selecting a start time will update the available end time options.',
  clearSelection: 'Clear selection',
  viewAvailability: 'View availability',
  close: 'Close',
} as const

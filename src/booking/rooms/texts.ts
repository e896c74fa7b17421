/**
 * Holds the wording of the room booking screens as constants that code looks up by key and passes
 * to the translator. Names in braces are placeholders: `useTimesNotice` passes `date`, `start` and
 * `end` by exactly these names, so renaming one in a text means renaming the parameter too. It
 * hands the same three values to both `srFetch` messages, although the one for end times uses only
 * `end`. The test of that notice matches the opening words of both, so rewording them affects it.
 * Some labels carry a `<span>` inside the string, which makes the tag part of the text to
 * translate.
 */
export const texts = {
  srFormInstructions:
    'Date, start time, and end time are required. Selecting a new date will update the available start and end times.',
  schedule: 'Schedule',
  labelTitle: 'Meeting name <span>(Optional)</span>',
  errorTitle: 'Meeting name is too long',
  scheduleHeader: 'Room Schedule',
  srFetchBothTimes:
    'New start and end times available for {date}. Start Time has been updated to {start} and End Time has been updated to {end}.',
  srFetchEndTimes: 'New end times are available. End Time has been updated to {end}.',
  addGuests: 'Add guests',
  details: 'Additional details',
  includeMeetingLinkLabel: 'Include meeting link',
  teamsMeeting: 'Teams',
  addMeetingLink: 'Add Meeting Link <span>(Optional)</span>',
  addLink: 'Add link here',
  errorMeetingLink: 'Meeting link is not valid',
  cancelEdit: 'Cancel',
  pending: 'Pending',
  submitEdit: 'Confirm',
  submitCreate: 'Complete Booking',
  bookingConfirmed: 'Your booking from {startDate} to {endDate} has been confirmed.',
  bookingSaved: 'Changes to the booking "{title}" have been saved.',

  searchToAddGuests: 'Search to add guests OR add email',
  guestAdded: 'guest added',
  guestsAdded: '{ count } guests added',
  searchGuestFromOrganization:
    'Search, select and guests from your organization. Or add emails of guests outside your organisation',
  tooManyGuests: 'You have made the maximum number of selections, remove some to continue',
  removeGuest: 'Remove',

  maxDuration: 'The max booking duration for this room is {duration}.',
  leadTime: 'You can only book this room within the next {time}.',
  outsideBookingHours: 'It is currently outside of the booking hours for today. Please choose another date.',
  discardPrompt: "Are you sure you want to discard the changes you've made to this room booking?",
  discardChange: 'Discard Changes',
  continueEditing: "No, I'll keep editing",

  notMeetingRoom: 'This location is not bookable through Auralo.',
  searchForMeetingRoom: 'Please search for a meeting room to view details.',
  capacity: 'Capacity',
  firstComeFirstServe: 'This room is first come, first served and cannot be reserved in advance.',
  pictureOfRoom: 'Picture of room {visname}',
  myReservation: 'My Reservations',
  emptyReservations: "You don't have any reservations for this room.",
  notFoundText: 'Return to the rooms page to create a new booking or select a different booking.',
} as const

/**
 * Lists the text itself, not its key. Reading it from `texts` keeps the two equal when the wording
 * changes.
 */
export const sameInOtherLanguages = [texts.teamsMeeting]

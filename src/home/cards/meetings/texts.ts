/**
 * English texts of the meetings card. The keys under `status` are the values of `MeetingStatus`,
 * so a meeting's status can be used directly to look up its label.
 */
export const texts = {
  title: 'Upcoming meetings',
  cancel: 'Cancel',
  legend: 'Legend',
  status: {
    accepted: 'Accepted',
    maybe: 'Tentatively accepted',
    declined: 'Declined',
    default: 'Not responded',
  },
  today: 'Today',
  viewAll: 'View all meetings',
  noMeetings: 'No meetings',
  notLoggedIn: 'Please grant access to the external calendar to see your meetings.',
  logIn: 'Grant access',
  edit: 'Edit',
  remove: 'Remove',
  conferenceLinkText: 'Join meeting',
} as const

import type { RoomEvent } from '../../base/records/bookings'
import type { TimeRange } from '../../base/time/time-utils'

/** Fills in defaults for the fields that external calendars may omit. */
export const toCalendarEvent = <T extends Partial<RoomEvent> & TimeRange>(event: T) => ({
  ...event,
  title: event.title || '',
  description: event.description || '',
  meetingLink: event.meetingLink || null,
  isOnline: event.isOnline || false,
  attendees: event.attendees ?? [],
  bookedBy: event.bookedBy || '',
  userWorkspaceShared: event.userWorkspaceShared || false,
})

/** Copies a booking in the form that the server expects in an update: without its id and its booker. */
export const cloneEvent = ({ start, end, title, meetingLink, attendees, isOnline }: RoomEvent) => ({
  ...toCalendarEvent({ start, end, title, meetingLink, attendees, isOnline }),
  startDate: new Date(start),
  endDate: new Date(end),
})

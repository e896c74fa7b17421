import type { RoomEvent } from '../../base/records/bookings'
import type { TimeRange } from '../../base/time/time-utils'

/** What calendars of other systems leave open is empty. */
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

/** A booking as the server wants to hear of it when it is changed: without its id, and without its people. */
export const cloneEvent = ({ start, end, title, meetingLink, attendees, isOnline }: RoomEvent) => ({
  ...toCalendarEvent({ start, end, title, meetingLink, attendees, isOnline }),
  startDate: new Date(start),
  endDate: new Date(end),
})

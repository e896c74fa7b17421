import type { RoomBooking, RoomEvent } from '../../../base/records/bookings'
import type { Id } from '../../../base/records/common'
import type { TimeRange } from '../../../base/time/time-utils'
import type { Person } from '../../form/people/use-people-lookup'
import { isSameTime } from '../../form/requested-times'

/** The room form's values other than the day and the times. */
export interface Meeting {
  title: string
  /** Null until the user types in the field. */
  meetingLink: string | null
  isTeamsMeeting: boolean
  attendees: readonly Person[]
}

export const MAX_TITLE_LENGTH = 511
export const MAX_GUESTS = 500

const DOMAIN = String.raw`(?:[a-z\d](?:[a-z\d-]*[a-z\d])?\.)+[a-z]{2,}`
const IP_ADDRESS = String.raw`\d{1,3}(?:\.\d{1,3}){3}`
const PATH_QUERY_FRAGMENT = String.raw`(?:/[\w%.~+/-]*)?(?:\?[\w;&%.~+=-]*)?(?:#[\w-]*)?`
const LINK = new RegExp(String.raw`^(?:https?://)?(?:${DOMAIN}|${IP_ADDRESS})(?::\d+)?${PATH_QUERY_FRAGMENT}$`, 'i')

/** The booking's existing link is always valid, because other calendars allow more characters than this form does. */
export const isLinkValid = (link: string | null, booking?: RoomEvent) =>
  !link || link === booking?.meetingLink || LINK.test(link)

/** Matches the server's own attendee address, which is not listed as a guest but must be kept when saving. */
const isScheduler = (email: string) => email.startsWith('scheduler+')

export const toAddressOnlyGuest = (email: string): Person => ({ id: email, name: email, email })

const getGuestAddresses = ({ attendees }: RoomEvent, userEmail: string) =>
  attendees.filter(email => email !== userEmail && !isScheduler(email))

/** The form's initial content: empty, or that of the booking to change. */
export const toMeeting = (booking: RoomEvent | undefined, userEmail: string): Meeting => ({
  title: booking?.title ?? '',
  meetingLink: booking?.meetingLink ?? null,
  isTeamsMeeting: booking?.isOnline ?? false,
  attendees: booking ? getGuestAddresses(booking, userEmail).map(toAddressOnlyGuest) : [],
})

/** The user's changes to a meeting. Guests are added and removed one by one, which keeps changes by other devices. */
export interface MeetingEdits extends Partial<Omit<Meeting, 'attendees'>> {
  addedGuests?: readonly Person[]
  removedGuests?: readonly Person[]
}

function without(guests: readonly Person[], others: readonly Person[]): Person[] {
  const addresses = new Set(others.map(({ email }) => email))
  return guests.filter(({ email }) => !addresses.has(email))
}

/** Compares the form's content with the stored meeting. */
export function getEdits({ attendees, ...fields }: Meeting, stored: Meeting): MeetingEdits {
  const names = Object.keys(fields) as (keyof typeof fields)[]
  const changed = names.filter(name => fields[name] !== stored[name])
  return {
    ...Object.fromEntries(changed.map(name => [name, fields[name]])),
    addedGuests: without(attendees, stored.attendees),
    removedGuests: without(stored.attendees, attendees),
  }
}

export function applyEdits(
  stored: Meeting,
  { addedGuests = [], removedGuests = [], ...fields }: MeetingEdits,
): Meeting {
  const { attendees } = stored
  return { ...stored, ...fields, attendees: [...without(attendees, removedGuests), ...without(addedGuests, attendees)] }
}

export function hasBeenEdited(meeting: Meeting, { start, end }: TimeRange, booking: RoomEvent, userEmail: string) {
  const guestsBefore = getGuestAddresses(booking, userEmail)
  const guests = meeting.attendees.map(({ email }) => email)
  return (
    meeting.title !== booking.title ||
    !isSameTime(start, booking.start) ||
    !isSameTime(end, booking.end) ||
    (!booking.isOnline && (meeting.meetingLink ?? '') !== (booking.meetingLink ?? '')) ||
    meeting.isTeamsMeeting !== booking.isOnline ||
    guests.length !== guestsBefore.length ||
    guestsBefore.some(email => !guests.includes(email))
  )
}

export function getReservationParameters(
  { title, meetingLink, isTeamsMeeting, attendees }: Meeting,
  { start, end }: TimeRange,
  { roomId, userEmail, booking }: { roomId: Id; userEmail: string; booking?: RoomEvent | undefined },
): RoomBooking {
  const scheduler = booking?.attendees.find(isScheduler)
  return {
    locationId: roomId,
    startDate: new Date(start).toISOString(),
    endDate: new Date(end).toISOString(),
    title,
    // The form submits an invalid link only when the Teams checkbox is ticked.
    meetingLink: isLinkValid(meetingLink, booking) ? meetingLink : null,
    attendees: [...new Set([...attendees.map(({ email }) => email), userEmail, ...(scheduler ? [scheduler] : [])])],
    isOnline: isTeamsMeeting,
  }
}

/*
 * Builds a card of calendar meetings from two sources: a fixed weekly timetable and the bookings
 * found for the user. Both sources return the same Meeting shape with start times as UTC ISO
 * strings, so the card can merge them and sort the result as text. The list is worked out again on
 * each read, with the timetable laid out from the world's clock in the viewer's time zone. Access
 * is checked first, and without it neither source is asked.
 */
import type { CardContents } from '../../src/base/records/cards'
import { createBookings } from '../bookings/bookings'
import { createAccess } from '../calendar/calendar'
import { addDays, dayAt, momentAt, weekdayOf } from '../seed/days'
import { rooms } from '../seed/desks'
import { timeZoneOf, type CardSource, type Viewer } from './card'

type Meeting = CardContents['MEETINGS']['meetings'][number]

const LINK = 'https://example.org/call/birch'
/**
 * Weekdays count from Monday as 0, so [0, 3] below means Monday and Thursday.
 */
const everyDay = [0, 1, 2, 3, 4, 5, 6]

/** Recurring meetings in every user's calendar. */
const USUAL: {
  days: number[]
  from: string
  to: string
  meeting: Pick<Meeting, 'name' | 'responseStatus' | 'location' | 'conferenceLink'>
}[] = [
  {
    days: everyDay,
    from: '09:15',
    to: '09:30',
    meeting: { name: 'Morning round', responseStatus: 'accepted', conferenceLink: LINK },
  },
  {
    days: [0, 3],
    from: '11:00',
    to: '12:00',
    meeting: { name: 'Plans for the garden', responseStatus: 'none', location: 'Pavilion' },
  },
  {
    days: everyDay,
    from: '12:30',
    to: '13:15',
    meeting: { name: 'Lunch', responseStatus: 'Tentatively accepted', location: 'Canteen' },
  },
  {
    days: [1, 2, 4],
    from: '14:00',
    to: '15:00',
    meeting: { name: 'Review', responseStatus: 'accepted', location: 'Elm 3', conferenceLink: LINK },
  },
  {
    days: [4],
    from: '16:30',
    to: '17:00',
    meeting: { name: 'Week’s end', responseStatus: 'declined', location: 'Kitchen 3' },
  },
]

function usualMeetings(viewer: Viewer): Meeting[] {
  const timeZone = timeZoneOf(viewer)
  // The day is taken in the viewer's time zone, because shortly after local midnight the UTC date
  // can still be a different one.
  const today = dayAt(timeZone, viewer.world.clock.now())
  // Covers today and the nine days after it. An id joins the day and the starting hour, so 09:15
  // gives an id ending in "-09". Two entries of USUAL that share a weekday must therefore not
  // start within the same hour.
  return Array.from({ length: 10 }, (_, i) => addDays(today, i)).flatMap(day =>
    USUAL.filter(({ days }) => days.includes(weekdayOf(day))).map(({ from, to, meeting }) => ({
      id: `m-${day}-${from.slice(0, 2)}`,
      startTime: new Date(momentAt(timeZone, day, from)).toISOString(),
      endTime: new Date(momentAt(timeZone, day, to)).toISOString(),
      auraloBookingId: '0',
      ...meeting,
    })),
  )
}

/** Rooms booked in the app also appear in the user's calendar. */
const bookedMeetings = ({ world, user }: Viewer): Meeting[] =>
  world
    .of(createBookings)
    .madeByOrFor(user.id)
    .flatMap(({ id, placeId, start, end, meeting }) =>
      meeting
        ? {
            id: `m-${id}`,
            name: meeting.title,
            startTime: new Date(start).toISOString(),
            endTime: new Date(end).toISOString(),
            responseStatus: 'accepted',
            location: rooms.get(placeId)!.name,
            ...(meeting.meetingLink ? { conferenceLink: meeting.meetingLink } : {}),
            auraloBookingId: id,
          }
        : [],
    )

/**
 * Comparing text is enough here: toISOString writes UTC with a fixed width, so alphabetical order
 * is also time order.
 */
const byStart = (a: Meeting, b: Meeting) => a.startTime.localeCompare(b.startTime)

export const meetings: CardSource = {
  id: 'card-meetings',
  read: viewer => {
    // A user without access still gets the card, but with needsLogin set and no meetings. The
    // spread makes a new array, so sorting in place changes neither source.
    const isAllowed = viewer.world.of(createAccess).allowed.has(viewer.user.id)
    return {
      id: 'card-meetings',
      name: 'Meetings',
      order: 7,
      kind: 'MEETINGS',
      refresh_time: 120,
      content: {
        needsLogin: !isAllowed,
        providerId: 'cal-1',
        meetings: isAllowed ? [...bookedMeetings(viewer), ...usualMeetings(viewer)].sort(byStart) : [],
      },
    }
  },
}

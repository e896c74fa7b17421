/*
 * Turns the content of a meetings card into `Meeting` records with times in milliseconds, and
 * answers questions about them at a given moment. `readMeetingsContent` parses the reply by the
 * shape in `content`, then maps its entries and drops those without readable times. The checks
 * below it hold no state and take the current time from the caller.
 */
import { parseISO } from 'date-fns'
import { fallback, looseObject } from 'valibot'
import { flag, listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import type { Ms } from '../../../base/records/common'
import { dateFormatters } from '../../../base/time/date-formatters'
import { recordOf, text } from '../../../kit/cards/card-content'

export type MeetingStatus = 'accepted' | 'maybe' | 'declined' | 'default'

export interface Meeting {
  id: string
  startDateTime: Ms
  endDateTime: Ms
  name: string
  status: MeetingStatus
  location: string
  conferenceLink: string
  /** Empty unless the user booked the meeting's room in the app. */
  auraloBookingId: string
}

const content = recordOf({
  needsLogin: fallback(flag, false),
  providerId: text,
  meetings: listOf(
    looseObject({
      id: text,
      name: text,
      startTime: text,
      endTime: text,
      responseStatus: text,
      location: text,
      conferenceLink: text,
      auraloBookingId: text,
    }),
  ),
})

/**
 * The keys are in lower case because the lookup lowers the reply's status first. A status not
 * listed here, also an empty one, becomes 'default'.
 */
const statuses = new Map<string, MeetingStatus>([
  ['accepted', 'accepted'],
  ['maybe', 'maybe'],
  ['tentatively accepted', 'maybe'],
  ['declined', 'declined'],
])

/** Skips meetings whose times cannot be read. */
export function readMeetingsContent(card: HomeCard) {
  const { needsLogin, providerId, meetings: entries } = parseReply(content, card.content)
  // A single NaN makes the sum in the filter NaN, so one unreadable time is enough to drop the
  // entry.
  const meetings = entries
    .map(({ id, name, startTime, endTime, responseStatus, location, conferenceLink, ...entry }): Meeting => {
      // '0' means no booking and must become empty before the next step, or it would serve as the
      // id of a meeting without one. An empty id with booking '7' gives the id '7'.
      const auraloBookingId = entry.auraloBookingId === '0' ? '' : entry.auraloBookingId
      return {
        id: id || auraloBookingId,
        startDateTime: parseISO(startTime).getTime(),
        endDateTime: parseISO(endTime).getTime(),
        name,
        status: statuses.get(responseStatus.toLowerCase()) ?? 'default',
        location,
        conferenceLink,
        auraloBookingId,
      }
    })
    .filter(({ startDateTime, endDateTime }) => !Number.isNaN(startDateTime + endDateTime))
  return { needsLogin, providerId, meetings }
}

/**
 * The end is exclusive: a meeting until 9:30 has ended at 9:30 sharp.
 */
export const hasEnded = ({ endDateTime }: Meeting, now: Ms) => now >= endDateTime
export const isOccurring = (meeting: Meeting, now: Ms) => now >= meeting.startDateTime && !hasEnded(meeting, now)

/** "9:30a" or "12:05p", or "14:05" where the clock has 24 hours. In the device's time zone. */
export const shortTime = (time: Ms): string =>
  dateFormatters.timeString(time).replace(/\sAM$/i, 'a').replace(/\sPM$/i, 'p')

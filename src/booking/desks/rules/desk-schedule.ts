import type { Day, Hms, Ms } from '../../../base/records/common'
import { roundToMinutes, sinceMidnight, type TimeRange } from '../../../base/time/time-utils'
import { DAY, toWallClock } from '../../../base/time/time-zone'
import { atTimeOfDay, toDayText } from '../../../base/time/zoned-time'

export const MIN_DESK_BOOKING_MINUTES = 60

export interface DeskEvent extends TimeRange {
  /** The booking is for the user. A booking that the user made for a coworker is not their own. */
  reservedByCurrentUser: boolean
}

/** Everything that decides when one desk can be booked. */
export interface DeskSchedule {
  now: Ms
  tz: string
  /** The building's daily bookable hours. An unset start or end means midnight. */
  hours: TimeRange<Hms>
  /** False if the building books desks by the whole day. */
  isHourly: boolean
  /** The desk's bookings sorted by start, without `edited`. */
  events: readonly DeskEvent[]
  /** The booking that is being changed. */
  edited?: TimeRange | undefined
}

/** The day of the booking that is being changed: its first day, even if it ends after midnight, or today once it runs. */
export const getEditedDay = ({ start, end }: TimeRange, { now, tz }: DeskSchedule): Day =>
  toDayText(Math.min(Math.max(start, now), end - 1), tz)

/** The inverse of `atTimeOfDay`. */
export const timeOfDay = (day: Day, instant: Ms, tz: string): Ms => toWallClock(instant, tz) - Date.parse(day)

/** The bookable hours of a day, starting no earlier than now. `start >= end` means that they have passed. */
export function getBookableHours(day: Day, { hours, now, tz }: DeskSchedule): TimeRange {
  const toInstant = (text: Hms, whenNotSet: Ms) =>
    atTimeOfDay(day, roundToMinutes(1, sinceMidnight(text, whenNotSet), Math.floor), tz)
  return { start: Math.max(now, toInstant(hours.start, 0)), end: toInstant(hours.end, DAY) }
}

export function hasDayEnded(day: Day, schedule: DeskSchedule): boolean {
  return getBookableHours(day, schedule).end <= schedule.now
}

import type { Day, Ms } from '../../../base/records/common'
import { roundToMinutes } from '../../../base/time/time-utils'
import { DAY, MINUTE } from '../../../base/time/time-zone'
import { allIntervalsBetween, atTimeOfDay, findSameTimeOfDay, toDayText } from '../../../base/time/zoned-time'
import { Calendar, MIN_BOOKING_MINUTES } from '../../../data/availability/calendar'
import { getBookableHours, getEditedDay, MIN_DESK_BOOKING_MINUTES, timeOfDay, type DeskSchedule } from './desk-schedule'

const MIN_LENGTH = MIN_DESK_BOOKING_MINUTES * MINUTE

const nextOnGrid = (time: Ms) => roundToMinutes(MIN_BOOKING_MINUTES, time)
const previousOnGrid = (time: Ms) => roundToMinutes(MIN_BOOKING_MINUTES, time, Math.floor)
const sortUnique = (times: Ms[]) => [...new Set(times)].sort((a, b) => a - b)

const calendarOf = (day: Day, { events, now, tz }: DeskSchedule) =>
  new Calendar(events, { now, cutoff: atTimeOfDay(day, DAY, tz) })

/** The times at which a booking may start on `day`: the earliest bookable moment, then every quarter hour. */
export function getStartTimeOptions(day: Day, schedule: DeskSchedule): Ms[] {
  const { edited, now } = schedule
  const hours = getBookableHours(day, schedule)
  if (hours.start >= hours.end) return []
  const calendar = calendarOf(day, schedule)
  const candidates = [hours.start, ...allIntervalsBetween(nextOnGrid(hours.start), hours.end - MIN_LENGTH)]
  const options = candidates.filter(time => !calendar.isBusyAt(time, MIN_DESK_BOOKING_MINUTES))
  if (edited && getEditedDay(edited, schedule) === day) options.push(Math.max(edited.start, now))
  return sortUnique(options)
}

/** The latest end of a new booking. Several days have whole quarter hours only. */
function getClosing(lastDay: Day, isSingleDay: boolean, schedule: DeskSchedule): Ms {
  const { end } = getBookableHours(lastDay, schedule)
  return isSingleDay ? end : previousOnGrid(end)
}

/** The times on `lastDay` at which a booking from `start` may end. With several days, this is each day's end. */
export function getEndTimeOptions(start: Ms, lastDay: Day, schedule: DeskSchedule): Ms[] {
  const { edited, now, tz } = schedule
  const firstDay = toDayText(start, tz)
  const isSingleDay = firstDay === lastDay
  const lastDayStart = isSingleDay ? start : atTimeOfDay(lastDay, timeOfDay(firstDay, start, tz), tz)
  const calendar = calendarOf(lastDay, schedule)

  // A multi-day booking is split around other bookings, so those bookings do not limit its end time.
  const nextEvent = isSingleDay ? (calendar.getNextEvent(start)?.start ?? Infinity) : Infinity
  const latest = Math.min(getClosing(lastDay, isSingleDay, schedule), nextEvent)
  const options = [...allIntervalsBetween(nextOnGrid(lastDayStart + MIN_LENGTH), latest), latest]
  // Only on its own day may the edited booking end after closing time or after midnight.
  const isOwnDay = edited && isSingleDay && getEditedDay(edited, schedule) === lastDay
  if (edited && edited.end <= (isOwnDay ? nextEvent : latest)) {
    // The edited booking's end stays an option, unless a later start would make the booking shorter than the minimum.
    const keepsStart = start <= Math.max(edited.start, now)
    if (keepsStart || edited.end - lastDayStart >= MIN_LENGTH) options.push(edited.end)
  }
  return sortUnique(options.filter(time => time > lastDayStart))
}

/** Prefers the exact time, because a time of day occurs twice when daylight saving ends. */
const findOption = (options: readonly Ms[], time: Ms, tz: string) =>
  options.includes(time) ? time : findSameTimeOfDay(options, time, tz)

/**
 * The picked start time, unless other people have booked it: then null. A start that has passed becomes now, if the desk
 * is free now.
 */
export function keepPickedStart(picked: Ms, options: readonly Ms[], { now, tz }: DeskSchedule): Ms | null {
  const isPassed = picked < now && options[0] === now
  return findOption(options, picked, tz) ?? (isPassed ? now : null)
}

/** The picked end time, unless other people have booked the desk until then: then null. A later start can move it. */
export function keepPickedEnd(picked: Ms, options: readonly Ms[], { tz }: DeskSchedule): Ms | null {
  const [first] = options
  return findOption(options, picked, tz) ?? (first !== undefined && picked < first ? first : null)
}

/**
 * The wanted end time on the chosen days. The edited booking may end after closing time or after midnight, but only on
 * its own day. On other days, closing time takes the place of that end.
 */
export function limitEnd(end: Ms | null, options: readonly Ms[], days: readonly Day[], schedule: DeskSchedule) {
  const { edited } = schedule
  const lastDay = days.at(-1)
  if (!lastDay || !edited || end !== edited.end || options.includes(end)) return end
  const ownDay = getEditedDay(edited, schedule)
  const isSingleDay = days.length === 1
  if ((isSingleDay && lastDay === ownDay) || end <= getBookableHours(ownDay, schedule).end) return end
  return getClosing(lastDay, isSingleDay, schedule)
}

/** Returns `chosen` if it is an option, else the option with the same time of day, else the first option. */
export function keepTime(chosen: Ms | null, options: readonly Ms[], tz: string): Ms | null {
  return (chosen === null ? undefined : findOption(options, chosen, tz)) ?? options[0] ?? null
}

import { TZDateMini } from '@date-fns/tz'
import type { Day, Hms, Ms } from '../records/common'
import { daysBetween, toDay } from './days'
import { sinceMidnight, type TimeRange } from './time-utils'
import { DAY, fromWallClock, MINUTE, toDayNumber, toWallClock } from './time-zone'

/** A string is a day ("2026-12-21") or a time in the building's time zone, unless it ends in "Z" or an offset. */
export type Moment = Ms | Date | string

export function toInstant(date: Moment, timeZone: string): Ms {
  if (typeof date !== 'string') return Number(date)
  if (/T.*(Z|[+-]\d\d:\d\d)$/.test(date)) return Date.parse(date)
  return fromWallClock(Date.parse(date.includes('T') ? `${date}Z` : date), timeZone)
}

/** A date whose getters return the building's local time. For reading and formatting only; calculate with instants. */
export const toBuildingTime = (date: Moment, timeZone: string): Date =>
  new TZDateMini(toInstant(date, timeZone), timeZone)

const dayNumber = (date: Moment, timeZone: string) => toDayNumber(toInstant(date, timeZone), timeZone)

/** The day on the building's calendar: "2026-12-21". */
export const toDayText = (date: Moment, timeZone: string) => toDay(dayNumber(date, timeZone) * DAY)

export const isDateToday = (date: Moment, now: Ms, timeZone: string) =>
  dayNumber(date, timeZone) === dayNumber(now, timeZone)

export const getStartOfDay = (date: Moment, timeZone: string): Ms =>
  fromWallClock(dayNumber(date, timeZone) * DAY, timeZone)

export const getEndOfDay = (date: Moment, timeZone: string): Ms =>
  fromWallClock((dayNumber(date, timeZone) + 1) * DAY, timeZone) - 1

/** The building days that a range touches. An end at midnight belongs to the day before it. */
export const getDaysOf = ({ start, end }: TimeRange, timeZone: string): Day[] =>
  daysBetween(toDayText(start, timeZone), toDayText(Math.max(start, end - 1), timeZone))

/** The instant at a wall-clock time of `day`, given in ms since midnight. 24 hours is the end of the day. */
export const atTimeOfDay = (day: Day, time: Ms, timeZone: string): Ms => fromWallClock(Date.parse(day) + time, timeZone)

/** The option that shows the same hour and minute as `time`, on whichever day. */
export function findSameTimeOfDay(options: readonly Ms[], time: Ms, timeZone: string): Ms | undefined {
  const minuteOf = (instant: Ms) => Math.floor((toWallClock(instant, timeZone) % DAY) / MINUTE)
  return options.find(option => minuteOf(option) === minuteOf(time))
}

/** Instants at steps of `minutes` from start to end, both inclusive. */
export const allIntervalsBetween = (start: Ms, end: Ms, minutes = 15): Ms[] =>
  Array.from({ length: Math.floor((end - start) / (minutes * MINUTE)) + 1 }, (_, i) => start + i * minutes * MINUTE)

/**
 * A date whose device-local fields equal the building's local time, for pickers without time zone support. Formatting
 * does not need this, because `dateFormatters` accept a time zone.
 */
export function getFormattedTime(date: Moment, timeZone: string): Date {
  const clock = new Date(toWallClock(toInstant(date, timeZone), timeZone))
  return new Date(
    clock.getUTCFullYear(),
    clock.getUTCMonth(),
    clock.getUTCDate(),
    clock.getUTCHours(),
    clock.getUTCMinutes(),
  )
}

/** True if `day` is today and its booking hours have ended. Always false if the building has no booking end. */
export const isOutsideBookingHours = (day: string, now: Ms, timeZone: string, bookingEnd: Hms) =>
  isDateToday(day, now, timeZone) && toWallClock(now, timeZone) % DAY > sinceMidnight(bookingEnd, DAY)

import { isToday, isYesterday } from 'date-fns'
import type { Hms, Ms } from '../records/common'
import { DAY, fromWallClock, MINUTE, toDayNumber } from './time-zone'

const QUARTER_HOUR = 15 * MINUTE

interface TimeOfDay {
  hour: number
  minute: number
  second: number
}

export interface TimeRange<T = Ms> {
  start: T
  end: T
}

export const atLeastMinutesAfter = (a: Ms, b: Ms, minutes: number) => b >= a + minutes * MINUTE

export const minutesBetween = (a: Ms, b: Ms) => Math.round((b - a) / MINUTE)

/** Rounds to a multiple of `step` minutes since 1970 in UTC, regardless of the time zone. */
export const roundToMinutes = (step = 1, date: Ms = Date.now(), rounding = Math.ceil): Ms =>
  rounding(date / (step * MINUTE)) * step * MINUTE

/** Always later than `date`: 10:15 gives 10:30. */
export const nextQuarterHour = (date: Ms = Date.now()): Ms => date + QUARTER_HOUR - (date % QUARTER_HOUR)

export const isLocalToday = (date: Ms) => isToday(date)

export const isLocalYesterday = (date: Ms) => isYesterday(date)

/** Subtracts 24-hour periods, not calendar days. */
export const subtractDays = (date: Ms, days: number): Ms => date - days * DAY

export function endOfDeviceDay(date: Ms = Date.now()): Ms {
  const day = new Date(date)
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1).getTime() - 1
}

/** Reads "08:00:00" and "08:00"; empty when the time is not set. */
export function parseTimeOfDay(text: Hms): Partial<TimeOfDay> {
  const [, hour, minute, second = 0] = /^(\d{1,2}):(\d\d)(?::(\d\d))?$/.exec(text) ?? []
  return hour ? { hour: Number(hour), minute: Number(minute), second: Number(second) } : {}
}

/** Converts a time of day to wall-clock ms since midnight. */
export function sinceMidnight(text: Hms, whenNotSet: Ms): Ms {
  const { hour, minute = 0, second = 0 } = parseTimeOfDay(text)
  return hour === undefined ? whenNotSet : (hour * 60 + minute) * MINUTE + second * 1000
}

/** Intersects a range with the daily hours, one window per day in the zone. Unset hours impose no limit. */
export function splitIntoDailyWindows(range: TimeRange, hours: TimeRange<Hms>, timeZone: string): TimeRange[] {
  const opening = sinceMidnight(hours.start, 0)
  const closing = sinceMidnight(hours.end, DAY)
  const last = toDayNumber(range.end, timeZone)
  const windows: TimeRange[] = []
  for (let day = toDayNumber(range.start, timeZone); day <= last; day++) {
    const start = Math.max(range.start, fromWallClock(day * DAY + opening, timeZone))
    const end = Math.min(range.end, fromWallClock(day * DAY + closing, timeZone))
    if (end > start) windows.push({ start, end })
  }
  return windows
}

import { TZDate } from '@date-fns/tz'
import type { Day, Ms } from '../../src/base/records/common'

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** The calendar date in a time zone. */
export const dayAt = (timeZone: string, time: Ms): Day => {
  const date = new TZDate(time, timeZone)
  return new Date(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate())).toISOString().slice(0, 10)
}

export const addDays = (day: Day, days: number): Day =>
  new Date(Date.parse(day) + days * DAY).toISOString().slice(0, 10)

/** The local time of day in a time zone, in milliseconds since 00:00. */
export const timeOfDay = (timeZone: string, time: Ms): Ms =>
  (time - new TZDate(time, timeZone).getTimezoneOffset() * MINUTE) % DAY

/** 0 is Monday. */
export const weekdayOf = (day: Day): number => (new Date(day).getUTCDay() + 6) % 7

/** The timestamp of a local time, such as "09:30", on a day in a time zone. */
export function momentAt(timeZone: string, day: Day, time = '00:00'): Ms {
  const [year = 0, month = 1, date = 1] = day.split('-').map(Number)
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return new TZDate(year, month - 1, date, hours, minutes, timeZone).getTime()
}

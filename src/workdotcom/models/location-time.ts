import type { Day, Iso, Ms } from '../../base/records/common'
import { deviceTimeZone, MINUTE, toWallClock } from '../../base/time/time-zone'
import { atTimeOfDay, toDayText, toInstant } from '../../base/time/zoned-time'

/** Work.com writes offsets as "+0100", which not every browser parses. */
const withStandardOffset = (time: string) => time.replace(/([+-]\d\d)(\d\d)$/, '$1:$2')

/** NaN for an empty or unreadable text. A time without an offset is read in the device's time zone. */
export function parseInstant(time: string): Ms {
  const standard = withStandardOffset(time)
  return Number.isNaN(Date.parse(standard)) ? NaN : toInstant(standard, deviceTimeZone())
}

/** The calendar day of an instant in a time zone. Empty for NaN. */
export const dayIn = (instant: Ms, timeZone: string): Day => (Number.isNaN(instant) ? '' : toDayText(instant, timeZone))

/** The end of the calendar day that a date text names, in the text's own offset, or in UTC if it has none. */
export function endOfWrittenDay(date: string): Ms {
  const offset = /T.*([+-]\d\d:\d\d)$/.exec(withStandardOffset(date))?.[1] ?? 'Z'
  return Date.parse(`${date.slice(0, 10)}T23:59:59.999${offset}`)
}

/** Minutes since midnight of a time such as "9:30" or "09:30:00.000Z". Undefined if the text cannot be parsed. */
export function parseTimeOfDay(time: string): number | undefined {
  const [, hours, minutes] = /^(\d\d?):(\d\d)/.exec(time) ?? []
  return hours ? Number(hours) * 60 + Number(minutes) : undefined
}

/** The instant at which the clocks of a time zone show `minutes` since midnight on `day`. */
export const instantAt = (day: Day, minutes: number, timeZone: string): Ms =>
  atTimeOfDay(day, minutes * MINUTE, timeZone)

/** "2026-12-21T09:00:00+01:00" */
export function toIsoWithOffset(instant: Ms, timeZone: string): Iso {
  const wallClock = toWallClock(instant, timeZone)
  const offset = new Date(Math.abs(wallClock - instant)).toISOString().slice(11, 16)
  return `${new Date(wallClock).toISOString().slice(0, 19)}${wallClock < instant ? '-' : '+'}${offset}`
}

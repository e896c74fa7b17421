import { tzOffset } from '@date-fns/tz'
import type { Ms } from '../records/common'

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

export const deviceTimeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone

/** Falls back to the device's time zone if `timeZone` is unknown: old phones lack recently renamed zones. */
export function knownTimeZone(timeZone: string): string {
  if (!timeZone) return deviceTimeZone()
  try {
    new Intl.DateTimeFormat(undefined, { timeZone })
    return timeZone
  } catch {
    console.warn(`unknown time zone ${timeZone}`)
    return deviceTimeZone()
  }
}

/** The zone's wall-clock time at an instant, encoded as if it were UTC, so that every day has 24 hours. */
export const toWallClock = (instant: Ms, timeZone: string): Ms =>
  instant + tzOffset(timeZone, new Date(instant)) * MINUTE

/** Days since 1970 in the zone's calendar. */
export const toDayNumber = (instant: Ms, timeZone: string) => Math.floor(toWallClock(instant, timeZone) / DAY)

/**
 * The inverse of `toWallClock`. A time skipped by a daylight saving change moves forward by the gap; a repeated time
 * resolves to its first occurrence. (Setting the fields of a `TZDate` fails on days when the device's own offset
 * changes.)
 */
export function fromWallClock(wallClock: Ms, timeZone: string): Ms {
  const offset = (near: Ms) => toWallClock(near, timeZone) - near
  const before = offset(wallClock - DAY)
  const after = offset(wallClock + DAY)
  const first = wallClock - Math.max(before, after)
  return toWallClock(first, timeZone) === wallClock ? first : wallClock - Math.min(before, after)
}

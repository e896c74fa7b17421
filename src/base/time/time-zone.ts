import { tzOffset } from '@date-fns/tz'
import type { Ms } from '../records/common'

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

export const deviceTimeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone

/** The zone if the device knows it, else the device's own: an old phone lacks the zones that were renamed since. */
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

/** What a clock in the zone shows at an instant, counted as if it were UTC: on this scale every day has 24 hours. */
export const toWallClock = (instant: Ms, timeZone: string): Ms =>
  instant + tzOffset(timeZone, new Date(instant)) * MINUTE

/** Counts the days of the zone's calendar. */
export const toDayNumber = (instant: Ms, timeZone: string) => Math.floor(toWallClock(instant, timeZone) / DAY)

/**
 * The instant at which a clock in the zone shows this. A time that the clock skips moves on by the gap, of one that it
 * shows twice the first counts. (Setting the fields of a `TZDate` fails on days when the device's own clock changes.)
 */
export function fromWallClock(wallClock: Ms, timeZone: string): Ms {
  const offset = (near: Ms) => toWallClock(near, timeZone) - near
  const before = offset(wallClock - DAY)
  const after = offset(wallClock + DAY)
  const first = wallClock - Math.max(before, after)
  return toWallClock(first, timeZone) === wallClock ? first : wallClock - Math.min(before, after)
}

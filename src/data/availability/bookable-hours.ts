import type { Hms, Ms } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'
import { splitIntoDailyWindows, type TimeRange } from '../../base/time/time-utils'
import { DAY, fromWallClock, toDayNumber } from '../../base/time/time-zone'

/** When the places of a building can be booked. */
export type BookingRules = Pick<
  BuildingRecord,
  | 'tz'
  | 'dayStart'
  | 'dayEnd'
  | 'roomAdvanceBookingPeriod'
  | 'deskReservationStart'
  | 'deskReservationEnd'
  | 'deskAdvanceBookingPeriod'
>

/** The bookable parts of a range, one per day. Empty if the range is past, too far ahead or outside the daily hours. */
function toBookableHours(range: TimeRange, hours: TimeRange<Hms>, daysAhead: number, now: Ms, tz: string): TimeRange[] {
  const start = Math.max(range.start, now)
  if (toDayNumber(start, tz) > toDayNumber(now, tz) + daysAhead) return []
  return splitIntoDailyWindows({ start, end: range.end }, hours, tz)
}

export const getMidnightAfter = (date: Ms, tz: string): Ms => fromWallClock((toDayNumber(date, tz) + 1) * DAY, tz)

/** The bookable windows of `range`, by default of the rest of today. */
export function getDeskHours(rules: BookingRules, now: Ms, range?: TimeRange): TimeRange[] {
  const { tz, deskReservationStart: start, deskReservationEnd: end, deskAdvanceBookingPeriod } = rules
  const daysAhead = start && end ? deskAdvanceBookingPeriod : Infinity
  return toBookableHours(range ?? { start: now, end: getMidnightAfter(now, tz) }, { start, end }, daysAhead, now, tz)
}

export interface RoomHours {
  /** The instant at which availability is evaluated, and the end of that day. */
  at: Ms
  cutoff: Ms
  /** Undefined when no range was chosen; availability is then evaluated for now. */
  windows: readonly TimeRange[] | undefined
}

export function getRoomHours(rules: BookingRules, now: Ms, range?: TimeRange): RoomHours {
  const { tz, dayStart, dayEnd, roomAdvanceBookingPeriod } = rules
  const hours = { start: dayStart, end: dayEnd }
  const windows = range && toBookableHours(range, hours, roomAdvanceBookingPeriod - 1, now, tz)
  const at = windows?.[0]?.start ?? now
  return { at, cutoff: getMidnightAfter(at, tz), windows }
}

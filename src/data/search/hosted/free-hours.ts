import type { Ms, Sec } from '../../../base/records/common'
import type { IndexRecord } from '../../../base/records/search'
import { DAY, fromWallClock, toWallClock } from '../../../base/time/time-zone'
import type { Subfilters } from '../search-store'

/** The index stores the start of a range's last free quarter hour, not the end of the range. */
const QUARTER: Sec = 900

/** The hours for which a place is wanted. A place matches if it is free at their start or at their end. */
interface RequestedHours {
  start: Sec
  end: Sec
}

/** Splits a range into the same hours on each of its days in the building. An end at midnight belongs to the day before. */
function splitByDay({ start, end }: RequestedHours, timeZone: string) {
  const instant = (time: Ms): Sec => fromWallClock(time, timeZone) / 1000
  const first = toWallClock(start * 1000, timeZone)
  const lastSecond = toWallClock((end - 1) * 1000, timeZone)
  const closing = (lastSecond % DAY) + 1000
  const daysLater = Math.floor(lastSecond / DAY) - Math.floor(first / DAY)
  const count = Math.max(1, daysLater + (first % DAY <= closing ? 1 : 0))
  const hours = Array.from({ length: count }, (_, later): RequestedHours => {
    const from = first + later * DAY
    return { start: instant(from), end: instant(from - (from % DAY) + closing) }
  })
  return { hours, isOneDay: daysLater === 0 }
}

/**
 * Builds the availability filter clauses. If both times are fixed, the clauses match too much, and the caller must
 * filter the hits with `isFreeIn` and the returned `hours`.
 */
export function fetchFreeHours(subfilters: Partial<Subfilters>, timeZone: string) {
  const { startTime: start, endTime: end, startTimeAnytime, endTimeAnytime } = subfilters
  if (!start || !end) return { clauses: [], hours: [] }
  const within = (latestStart: Sec, earliestEnd: Sec) => [
    `availabilityRangeStart<=${latestStart}`,
    `availabilityRangeEnd>=${earliestEnd}`,
  ]
  if (startTimeAnytime && endTimeAnytime) return { clauses: within(end, start), hours: [] }
  if (startTimeAnytime) return { clauses: within(end - QUARTER, end - QUARTER), hours: [] }
  if (endTimeAnytime) return { clauses: within(start, start), hours: [] }
  const { hours, isOneDay } = splitByDay({ start, end }, timeZone)
  const anyDay = hours.flatMap(day => within(day.start, day.end - QUARTER)).join(' OR ')
  // The filter for several days is written with a blank before ">=".
  return { clauses: [`(${isOneDay ? anyDay : anyDay.replaceAll('>=', ' >=')})`], hours }
}

/** A free range that is only adjacent to the requested hours does not match. */
export function isFreeIn(hours: readonly RequestedHours[], record: IndexRecord): boolean {
  const { availabilityRangeStart: from = 0, availabilityRangeEnd = 0 } = record
  const to = availabilityRangeEnd + QUARTER
  const contains = (time: Sec) => from <= time && time <= to
  return hours.some(({ start, end }) => (contains(start) || contains(end)) && start !== to && end !== from)
}

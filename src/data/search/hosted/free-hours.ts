import type { Ms, Sec } from '../../../base/records/common'
import type { IndexRecord } from '../../../base/records/search'
import { DAY, fromWallClock, toWallClock } from '../../../base/time/time-zone'
import type { Subfilters } from '../search-store'

/** The index knows the start of the last free quarter of an hour, not the end of the free time. */
const QUARTER: Sec = 900

/** Hours for which a place is wanted. It is found when it is free at their beginning or at their end. */
interface AskedHours {
  start: Sec
  end: Sec
}

/** A range of days asks for the same hours on each of them, by the building's clock. */
function eachDay({ start, end }: AskedHours, timeZone: string): AskedHours[] {
  const wallClock = (time: Sec): Ms => toWallClock(time * 1000, timeZone)
  const instant = (time: Ms): Sec => fromWallClock(time, timeZone) / 1000
  const [first, last] = [wallClock(start), wallClock(end)]
  const days = Math.max(1, Math.floor((last - first) / DAY) + 1)
  return Array.from({ length: days }, (_, later) => {
    const from = first + later * DAY
    return { start: instant(from), end: instant(from - (from % DAY) + (last % DAY)) }
  })
}

/** What the index is asked for; where no hour is left open, its answer is coarse and has to be looked through. */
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
  const hours = eachDay({ start, end }, timeZone)
  return { clauses: [`(${hours.flatMap(day => within(day.start, day.end - QUARTER)).join(' OR ')})`], hours }
}

/** A free stretch that only touches the hours does not count. */
export function isFreeIn(hours: readonly AskedHours[], record: IndexRecord): boolean {
  const { availabilityRangeStart: from = 0, availabilityRangeEnd = 0 } = record
  const to = availabilityRangeEnd + QUARTER
  const holds = (time: Sec) => from <= time && time <= to
  return hours.some(({ start, end }) => (holds(start) || holds(end)) && start !== to && end !== from)
}

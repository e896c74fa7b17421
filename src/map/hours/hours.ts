import type { Day, Ms } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'
import { roundToMinutes, sinceMidnight, type TimeRange } from '../../base/time/time-utils'
import { DAY, MINUTE } from '../../base/time/time-zone'
import { allIntervalsBetween, atTimeOfDay } from '../../base/time/zoned-time'

type OpeningRules = Pick<BuildingRecord, 'tz' | 'dayStart' | 'dayEnd' | 'deskReservationStart' | 'deskReservationEnd'>

const STEP_MINUTES = 15
/** The date bar's hours stay within one calendar day, even if the building closes at 24:00. */
const LAST_MINUTE = DAY - MINUTE

/** From the earliest start to the latest end of the rooms' and desks' hours. Without hours, the whole day. */
export function getOpeningHours(day: Day, rules: OpeningRules): TimeRange {
  const parse = (...times: string[]) => times.filter(Boolean).map(time => sinceMidnight(time, 0))
  const starts = parse(rules.dayStart, rules.deskReservationStart)
  const ends = parse(rules.dayEnd, rules.deskReservationEnd)
  const onDay = (time: Ms) => atTimeOfDay(day, time, rules.tz)
  return {
    start: onDay(starts.length ? Math.min(...starts) : 0),
    end: onDay(Math.min(ends.length ? Math.max(...ends) : DAY, LAST_MINUTE)),
  }
}

const quarterHours = ({ start, end }: TimeRange) =>
  allIntervalsBetween(roundToMinutes(STEP_MINUTES, start), end, STEP_MINUTES)

/** Every quarter hour of the range, preceded by the range's start if that is not on a quarter hour. */
export function getStartOptions(range: TimeRange): Ms[] {
  const times = quarterHours(range)
  return times.length && range.start < times[0]! ? [range.start, ...times] : times
}

/** Every quarter hour of the range, followed by the range's end if that is not on a quarter hour. */
export function getEndOptions(range: TimeRange): Ms[] {
  const times = quarterHours(range)
  return times.length && range.end > times.at(-1)! ? [...times, range.end] : times
}

import type { Day, Hms, Ms } from '../../../base/records/common'
import { roundToMinutes, sinceMidnight, type TimeRange } from '../../../base/time/time-utils'
import { DAY, MINUTE, toWallClock } from '../../../base/time/time-zone'
import { allIntervalsBetween, atTimeOfDay, getEndOfDay, getStartOfDay } from '../../../base/time/zoned-time'
import type { Subfilters } from '../../../data/search/search-store'

/** `end` is null for a single day. */
export type Days = Readonly<TimeRange<Day | null>>
export const NO_DAYS: Days = Object.freeze({ start: null, end: null })

/** The times of a day that can be chosen. */
export interface TimeGrid {
  /** Desks are searched by the hour and have no "Anytime"; rooms by the quarter hour. */
  kind: 'rooms' | 'desks'
  hours: TimeRange<Hms>
  now: Ms
  timeZone: string
}

/** What the user picked in a time list: a time, null for "Anytime", or undefined for nothing yet. */
export type TimeChoice = Ms | null | undefined

const stepOf = ({ kind }: TimeGrid) => (kind === 'desks' ? 60 : 15)

/** The opening and closing time on a day. Hours that are not set span the whole day. */
export function hoursOn(day: Day, { hours, timeZone }: TimeGrid): TimeRange {
  const at = (time: Hms, whenNotSet: Ms) => atTimeOfDay(day, sinceMidnight(time, whenNotSet), timeZone)
  return { start: at(hours.start, 0), end: at(hours.end, DAY - MINUTE) }
}

const earliestOn = (day: Day, grid: TimeGrid) => Math.max(hoursOn(day, grid).start, grid.now)

/** The remaining grid times of a day, including its closing time. */
export function getGridTimes(day: Day | null, grid: TimeGrid): Ms[] {
  if (!day) return []
  const step = stepOf(grid)
  return allIntervalsBetween(roundToMinutes(step, earliestOn(day, grid)), hoursOn(day, grid).end, step)
}

/** Begins with now or the opening time, even if that lies between two grid times. */
export function getStartOptions(day: Day | null, grid: TimeGrid): Ms[] {
  const times = getGridTimes(day, grid)
  return day && times.length ? [...new Set([earliestOn(day, grid), ...times])] : []
}

/** The last option is the closing time. For a range of days, the options are on the last day and ignore `start`. */
export function getEndOptions(days: Days, start: Ms | null, grid: TimeGrid): Ms[] {
  if (!days.start) return []
  const step = stepOf(grid)
  const from = start ?? getStartOptions(days.start, grid)[0]
  const hours = hoursOn(days.end ?? days.start, grid)
  const first = days.end ? hours.start : from && roundToMinutes(step, from + step * MINUTE, Math.floor)
  if (!first || first > hours.end) return []
  return [...new Set([...allIntervalsBetween(first, hours.end, step), hours.end])]
}

/** The same time on another day. Closing at 24:00 stays the end of the day, although it looks like 00:00. */
export const moveToDay = (time: Ms, from: Day, to: Day, { timeZone }: TimeGrid): Ms =>
  atTimeOfDay(to, toWallClock(time, timeZone) - Date.parse(from), timeZone)

const findSameMinute = (options: readonly Ms[], time: Ms) =>
  options.find(option => Math.floor(option / MINUTE) === Math.floor(time / MINUTE))

/** Falls back to the first option if the choice is not offered. The closing time only counts if the user chose it. */
export function resolveStart(choice: TimeChoice, options: readonly Ms[], day: Day | null, grid: TimeGrid): Ms | null {
  if (choice === null && grid.kind === 'rooms') return null
  const [first = null] = options
  const byDefault = day && first !== null && first < hoursOn(day, grid).end ? first : null
  return (choice && findSameMinute(options, choice)) ?? byDefault
}

/** The end defaults to the last option. A chosen end that is no longer offered is dropped. */
export function resolveEnd(choice: TimeChoice, options: readonly Ms[], { kind }: TimeGrid): Ms | null {
  if (choice === null && kind === 'rooms') return null
  return (choice ? findSameMinute(options, choice) : options.at(-1)) ?? null
}

type TimeSubfilters = Pick<Subfilters, 'startTime' | 'endTime' | 'startTimeAnytime' | 'endTimeAnytime'>

export const NO_TIMES: TimeSubfilters = Object.freeze({
  startTime: null,
  endTime: null,
  startTimeAnytime: false,
  endTimeAnytime: false,
})

/** A missing start or end defaults to the booking hours for desks, and to the whole day for rooms. */
export function toTimeSubfilters(days: Days, { start, end }: TimeRange<Ms | null>, grid: TimeGrid): TimeSubfilters {
  if (!days.start) return NO_TIMES
  const { now, timeZone } = grid
  const lastDay = days.end ?? days.start
  const isRooms = grid.kind === 'rooms'
  const dayStart = isRooms ? Math.max(getStartOfDay(days.start, timeZone), now) : earliestOn(days.start, grid)
  // Closing at midnight is already the next day, on which the booking form would open.
  const lastStart = getEndOfDay(days.start, timeZone) + 1 - MINUTE
  const dayEnd = isRooms ? getEndOfDay(lastDay, timeZone) : hoursOn(lastDay, grid).end - MINUTE
  return {
    startTime: Math.floor((start === null ? dayStart : Math.min(start, lastStart)) / 1000),
    endTime: Math.floor((end ?? dayEnd) / 1000),
    startTimeAnytime: isRooms && start === null,
    endTimeAnytime: isRooms && end === null,
  }
}

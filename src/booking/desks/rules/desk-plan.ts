import type { Day, Ms } from '../../../base/records/common'
import type { TimeRange } from '../../../base/time/time-utils'
import { atTimeOfDay, toDayText } from '../../../base/time/zoned-time'
import { cutAroundConflicts, getConflicts } from './conflicts'
import { getBookableHours, getEditedDay, timeOfDay, type DeskSchedule } from './desk-schedule'

export interface DeskChoice {
  /** The bookable days that are chosen, in the order in which the user chose them. */
  days: readonly Day[]
  /** Only for hourly booking. `startTime` is on the earliest selected day and `endTime` on the latest. */
  startTime: Ms | null
  endTime: Ms | null
}

export interface DeskPlan {
  /** The chosen hours on each day. */
  windows: TimeRange[]
  /** The ranges to book: `windows` minus other people's bookings. Empty if the choice is incomplete or in the past. */
  intervals: TimeRange[]
  /** The one of `intervals` to which the edited booking is changed. Without it, the booking stays as it is. */
  replacement: TimeRange | undefined
  /** The days on which other people have booked all of the chosen hours. */
  takenDays: Day[]
  /** Whether a booking of another person shortens or splits one of the intervals. */
  hasSplitBookings: boolean
}

/** The interval on the edited booking's own day, if that day is chosen. Changing another day could lose the booking. */
function findReplacement(intervals: TimeRange[], days: readonly Day[], schedule: DeskSchedule) {
  const { edited, tz } = schedule
  if (!edited) return undefined
  const editedDay = getEditedDay(edited, schedule)
  if (!days.includes(editedDay)) return intervals[0]
  return getConflicts([edited], intervals)[0] ?? intervals.find(({ start }) => toDayText(start, tz) === editedDay)
}

/** The chosen hours on each day that have not passed yet. */
function getWindows({ days, startTime, endTime }: DeskChoice, schedule: DeskSchedule): TimeRange[] {
  const isOpen = ({ start, end }: TimeRange) => end > start && end > schedule.now
  if (!schedule.isHourly) return days.map(day => getBookableHours(day, schedule)).filter(isOpen)

  const sortedDays = [...days].sort()
  const [firstDay, lastDay] = [sortedDays[0], sortedDays.at(-1)]
  if (!firstDay || !lastDay || startTime === null || endTime === null) return []
  // The first and last day use the chosen timestamps directly: a time of day is ambiguous when daylight saving ends.
  const { tz } = schedule
  const toWindow = (day: Day) => ({
    start: day === firstDay ? startTime : atTimeOfDay(day, timeOfDay(firstDay, startTime, tz), tz),
    end: day === lastDay ? endTime : atTimeOfDay(day, timeOfDay(lastDay, endTime, tz), tz),
  })
  return sortedDays.map(toWindow).filter(isOpen)
}

/** Turns the form's choice into the intervals to book. */
export function planBooking(choice: DeskChoice, schedule: DeskSchedule): DeskPlan {
  const windows = getWindows(choice, schedule)
  const othersEvents = schedule.isHourly ? schedule.events.filter(event => !event.reservedByCurrentUser) : []
  const parts = windows.map(window => cutAroundConflicts(window, othersEvents))
  const intervals = parts.flat()
  return {
    windows,
    intervals,
    replacement: findReplacement(intervals, choice.days, schedule),
    takenDays: windows.filter((_, i) => !parts[i]!.length).map(({ start }) => toDayText(start, schedule.tz)),
    hasSplitBookings: windows.some(
      (window, i) => parts[i]!.length > 0 && getConflicts([window], othersEvents).length > 0,
    ),
  }
}

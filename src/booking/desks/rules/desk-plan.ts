import type { Day, Ms } from '../../../base/records/common'
import type { TimeRange } from '../../../base/time/time-utils'
import { atTimeOfDay } from '../../../base/time/zoned-time'
import { cutAroundConflicts, getConflicts } from './conflicts'
import { listDays } from './desk-days'
import { getBookableHours, timeOfDay, type DeskSchedule } from './desk-schedule'

export interface DeskChoice {
  /** The bookable days that are chosen, in the order in which the user chose them. */
  days: readonly Day[]
  /** True if a range was selected. `days` omits the range's unbookable days. */
  isRange: boolean
  /** Only for hourly booking. `startTime` is on the earliest selected day and `endTime` on the latest. */
  startTime: Ms | null
  endTime: Ms | null
}

export interface DeskPlan {
  /** The chosen hours on each day. */
  windows: TimeRange[]
  /** The ranges to book: `windows` minus other people's bookings. Empty if the choice is incomplete or in the past. */
  intervals: TimeRange[]
  hasSplitBookings: boolean
}

/** Turns the form's choice into the intervals to book. */
export function planBooking(choice: DeskChoice, schedule: DeskSchedule): DeskPlan {
  const { isRange, startTime, endTime } = choice
  const isOpen = ({ start, end }: TimeRange) => end > start && end > schedule.now

  if (!schedule.isHourly) {
    const windows = choice.days.map(day => getBookableHours(day, schedule)).filter(isOpen)
    return { windows, intervals: windows, hasSplitBookings: false }
  }

  const days = [...choice.days].sort()
  const [firstDay, lastDay] = [days[0], days.at(-1)]
  if (!firstDay || !lastDay || startTime === null || endTime === null) {
    return { windows: [], intervals: [], hasSplitBookings: false }
  }

  // The first and last day use the chosen timestamps directly: a time of day is ambiguous when daylight saving ends.
  const { tz } = schedule
  const toWindow = (day: Day) => ({
    start: day === firstDay ? startTime : atTimeOfDay(day, timeOfDay(firstDay, startTime, tz), tz),
    end: day === lastDay ? endTime : atTimeOfDay(day, timeOfDay(lastDay, endTime, tz), tz),
  })
  const windows = days.map(toWindow).filter(isOpen)
  const othersEvents = schedule.events.filter(({ reservedByCurrentUser }) => !reservedByCurrentUser)
  const requested = isRange ? listDays(firstDay, lastDay).map(toWindow) : windows
  return {
    windows,
    intervals: windows.flatMap(window => cutAroundConflicts(window, othersEvents)),
    hasSplitBookings: getConflicts(requested, othersEvents).length > 0,
  }
}

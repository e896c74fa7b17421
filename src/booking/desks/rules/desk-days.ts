import type { Day } from '../../../base/records/common'
import { addDays } from '../../../base/time/days'
import { DAY } from '../../../base/time/time-zone'
import { toDayText } from '../../../base/time/zoned-time'
import { Calendar } from '../../../data/availability/calendar'
import {
  getBookableHours,
  getEditedDay,
  MIN_DESK_BOOKING_MINUTES,
  type DeskEvent,
  type DeskSchedule,
} from './desk-schedule'

/** Every day from `first` to `last`, both included. */
export const listDays = (first: Day, last: Day): Day[] =>
  Array.from({ length: (Date.parse(last) - Date.parse(first)) / DAY + 1 }, (_, ahead) => addDays(first, ahead))

const startDaysOf = (events: readonly DeskEvent[], tz: string) => [
  ...new Set(events.map(({ start }) => toDayText(start, tz))),
]

/** The days on which the user has booked this desk. Empty if the building books desks by the hour. */
export function getOwnDays({ isHourly, events, tz }: DeskSchedule): Day[] {
  const ownEvents = events.filter(({ reservedByCurrentUser }) => reservedByCurrentUser)
  return isHourly ? [] : startDaysOf(ownEvents, tz)
}

/** The days on which other people have booked this desk. */
export const getOthersDays = ({ events, tz }: DeskSchedule): Day[] =>
  startDaysOf(
    events.filter(({ reservedByCurrentUser }) => !reservedByCurrentUser),
    tz,
  )

/** The days on which the desk is fully booked, except the day of the booking being edited. */
export function getBookedOutDays(schedule: DeskSchedule): Day[] {
  const { isHourly, events, edited, now, tz } = schedule
  const hasFreeHour = (day: Day) => {
    const { start, end } = getBookableHours(day, schedule)
    return new Calendar(events, { now, cutoff: end }).hasBookableTime(start, MIN_DESK_BOOKING_MINUTES)
  }
  const editedDay = edited && getEditedDay(edited, schedule)
  return startDaysOf(events, tz).filter(day => day !== editedDay && !(isHourly && hasFreeHour(day)))
}

import type { Ms } from '../../../base/records/common'
import { dateFormatters } from '../../../base/time/date-formatters'
import { endOfDeviceDay } from '../../../base/time/time-utils'
import { hasEnded, type Meeting } from './meeting'

const MAX_MEETINGS = 3

const sortByStart = (meetings: readonly Meeting[]) => [...meetings].sort((a, b) => a.startDateTime - b.startDateTime)

/** Today's next three meetings, in the device's time zone. If fewer remain, past meetings of today fill the list. */
export function todayOnly(meetings: readonly Meeting[], now: Ms): Meeting[] {
  const dayStart = new Date(now).setHours(0, 0, 0, 0)
  const today = sortByStart(meetings).filter(
    ({ startDateTime, endDateTime }) => startDateTime >= dayStart && endDateTime <= endOfDeviceDay(now),
  )
  const next = today.findIndex(meeting => !hasEnded(meeting, now))
  return today.slice(0, next < 0 ? undefined : next + MAX_MEETINGS).slice(-MAX_MEETINGS)
}

/** Groups consecutive meetings for which `nameOf` returns the same name. */
function groupBy(meetings: readonly Meeting[], nameOf: (start: Ms) => string) {
  const groups: { name: string; items: Meeting[] }[] = []
  for (const meeting of meetings) {
    const name = nameOf(meeting.startDateTime)
    if (groups.at(-1)?.name !== name) groups.push({ name, items: [] })
    groups.at(-1)!.items.push(meeting)
  }
  return groups
}

export const groupByMonthAndDay = (meetings: readonly Meeting[]) =>
  groupBy(sortByStart(meetings), dateFormatters.monthName).map(({ name, items }) => ({
    name,
    days: groupBy(items, dateFormatters.monthDate),
  }))

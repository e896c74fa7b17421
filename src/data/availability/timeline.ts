import type { Ms } from '../../base/records/common'
import type { TimeRange } from '../../base/time/time-utils'
import { DAY, MINUTE, toDayNumber, toWallClock } from '../../base/time/time-zone'
import type { CalendarBooking } from './calendar'

const MINUTES_PER_DAY = DAY / MINUTE

export type TimelineBlockStatus = 'past' | 'free' | 'busy' | 'reserved' | 'selected-free' | 'selected-reserved'

/** `start` and `end` are wall-clock minutes since midnight, so the blocks of any day add up to 24 hours. */
export interface TimelineBlock extends TimeRange<number> {
  status: TimelineBlockStatus
  /** In percent of the day. */
  width: number
}

interface Timeline {
  /** Any instant of the day to show. */
  date: Ms
  /** In any order. They may overlap and may lie on other days. */
  events: readonly CalendarBooking[]
  /** The time that the user is choosing. If it spans several days, its times of day apply to each of them. */
  selection?: TimeRange | null | undefined
  now: Ms
  timeZone: string
}

/** The part of a selection that falls on the day. */
function projectOntoDay({ start, end }: TimeRange<number>): TimeRange<number> {
  if (end <= 0 || start >= MINUTES_PER_DAY) return { start: 0, end: 0 }
  const timeOfDay = (minute: number) => ((minute % MINUTES_PER_DAY) + MINUTES_PER_DAY) % MINUTES_PER_DAY
  const hours = { start: timeOfDay(start), end: timeOfDay(end) || MINUTES_PER_DAY }
  if (hours.start < hours.end) return hours
  // It runs past midnight.
  return start < 0 ? { ...hours, start: 0 } : { ...hours, end: MINUTES_PER_DAY }
}

/** Divides a day into consecutive blocks. Where bookings overlap, the user's own wins. */
export function getTimelineBlocks({ date, events, selection, now, timeZone }: Timeline): TimelineBlock[] {
  const day = toDayNumber(date, timeZone)
  const toMinute = (instant: Ms) => (toWallClock(instant, timeZone) - day * DAY) / MINUTE
  // Rounding outwards closes gaps of less than a minute.
  const toMinutes = ({ start, end }: TimeRange) => ({
    start: Math.floor(toMinute(start)),
    end: Math.ceil(toMinute(end)),
  })

  const past = toDayNumber(now, timeZone) === day ? [{ start: 0, end: Math.floor(toMinute(now)) }] : []
  const booked = events.map(toMinutes)
  const own = booked.filter((_, index) => events[index]!.reservedByCurrentUser)
  const selected = selection ? [projectOntoDay(toMinutes(selection))] : []

  function getStatus(minute: number): TimelineBlockStatus {
    const isIn = (ranges: TimeRange<number>[]) => ranges.some(({ start, end }) => start <= minute && minute < end)
    if (isIn(selected)) return isIn(past) || isIn(booked) ? 'selected-reserved' : 'selected-free'
    if (isIn(past)) return 'past'
    if (isIn(own)) return 'reserved'
    return isIn(booked) ? 'busy' : 'free'
  }

  const starts = [0, ...[...past, ...booked, ...selected].flatMap(({ start, end }) => [start, end])]
    .filter(minute => minute >= 0 && minute < MINUTES_PER_DAY)
    .sort((a, b) => a - b)
    .map(start => ({ start, status: getStatus(start) }))
    .filter(({ status }, index, all) => status !== all[index - 1]?.status)
  return starts.map(({ start, status }, index) => {
    const end = starts[index + 1]?.start ?? MINUTES_PER_DAY
    return { status, start, end, width: ((end - start) / MINUTES_PER_DAY) * 100 }
  })
}

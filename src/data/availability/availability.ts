import type { Ms } from '../../base/records/common'
import type { RoomEvent } from '../../base/records/bookings'
import { minutesBetween, type TimeRange } from '../../base/time/time-utils'
import { MINUTE } from '../../base/time/time-zone'
import type { RoomHours } from './bookable-hours'
import { Calendar, MIN_BOOKING_MINUTES, type CalendarBooking } from './calendar'

/** "full": booked until the day ends; "unknown": nothing can be booked then. */
export type AvailabilityStatus = 'free' | 'partial-availability' | 'busy' | 'reserved' | 'full' | 'unknown'

/** The free duration reported for a room with no upcoming booking. */
const DEFAULT_FREE_MINUTES = 480
const DESK_GAP_MINUTES = 30

const overlaps = (a: TimeRange, b: TimeRange) => a.end > b.start && a.start < b.end

/** Checks sorted bookings against time windows. A free period counts as a gap if it lasts at least `minutes`. */
function scanWindows(events: readonly CalendarBooking[], windows: readonly TimeRange[], minutes: number) {
  const gap = minutes * MINUTE
  let [isBooked, isMine, hasGap] = [false, false, false]
  for (const window of windows) {
    let free = window.start
    for (const event of events) {
      if (event.end <= window.start) continue
      if (event.start >= window.end) break
      isBooked = true
      if (event.reservedByCurrentUser) isMine = true
      if (event.start - free >= gap) hasGap = true
      // Some bookings lie inside others.
      if (event.end > free) free = event.end
    }
    if (window.end - free >= gap) hasGap = true
  }
  return { isBooked, isMine, hasGap }
}

/** One of the user's own bookings touches the range. */
export const isReservedByMeInRange = (events: readonly CalendarBooking[], range: TimeRange): boolean =>
  events.some(event => event.reservedByCurrentUser && overlaps(event, range))

export interface DeskAvailability {
  status: Exclude<AvailabilityStatus, 'full'>
}

/** @param events sorted by start */
export function deskAvailabilityStatus(
  events: readonly CalendarBooking[],
  windows: readonly TimeRange[],
): DeskAvailability {
  if (!windows.length) return { status: 'unknown' }
  const { isBooked, isMine, hasGap } = scanWindows(events, windows, DESK_GAP_MINUTES)
  if (!isBooked) return { status: 'free' }
  if (hasGap) return { status: 'partial-availability' }
  return { status: isMine ? 'reserved' : 'busy' }
}

export type RoomAvailability = {
  events: readonly RoomEvent[]
  nextEvent: RoomEvent | undefined
} & (
  | {
      status: 'free' | 'reserved' | 'busy'
      /** The start of the free or reserved period. For a busy room, the start of the next bookable period. */
      at: Ms
      /** The length of that period in minutes. */
      for: number
    }
  | { status: 'partial-availability' | 'full' | 'unknown' }
)

export function roomAvailabilityStatus(
  events: readonly RoomEvent[],
  { at, cutoff, windows }: RoomHours,
): RoomAvailability {
  const calendar = new Calendar(events, { now: at, cutoff })
  const nextEvent = calendar.getNextEvent()
  const common = { events: calendar.events, nextEvent }
  const during = ({ start, end }: TimeRange) => ({ at: start, for: minutesBetween(start, end) })

  if (windows) {
    if (!windows.length) return { ...common, status: 'unknown' }
    const { isBooked, hasGap } = scanWindows(calendar.events, windows, MIN_BOOKING_MINUTES)
    if (isBooked && hasGap) return { ...common, status: 'partial-availability' }
  }
  if (!nextEvent) return { ...common, status: 'free', at, for: DEFAULT_FREE_MINUTES }
  if (!calendar.isBusyAt()) return { ...common, status: 'free', ...during({ start: at, end: nextEvent.start }) }
  if (nextEvent.reservedByCurrentUser) return { ...common, status: 'reserved', ...during(nextEvent) }
  const free = calendar.findNextBookableTime()
  return free ? { ...common, status: 'busy', ...during(free) } : { ...common, status: 'full' }
}

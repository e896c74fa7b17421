import type { Id, Ms } from '../../base/records/common'
import { nextQuarterHour, roundToMinutes, type TimeRange } from '../../base/time/time-utils'
import { MINUTE } from '../../base/time/time-zone'

/** The building's booking grid. */
export const MIN_BOOKING_MINUTES = 15

export interface CalendarBooking extends TimeRange {
  reservationId?: Id
  reservedByCurrentUser?: boolean
}

export const inOrder = <T extends TimeRange>(bookings: readonly T[]): T[] =>
  [...bookings].sort((a, b) => a.start - b.start)

/**
 * The first stretch of a window that is free for so long. The bookings come in the order of their starts; some lie
 * inside others, or overlap them.
 */
function findFreeStretch(bookings: readonly TimeRange[], window: TimeRange, length: Ms): TimeRange | undefined {
  let free = window.start
  for (const { start, end } of bookings) {
    if (start >= window.end) break
    if (start - free >= length) return { start: free, end: start }
    if (end > free) free = end
  }
  return window.end - free >= length ? { start: free, end: window.end } : undefined
}

interface Limits {
  now: Ms
  /** Bookings that begin then or later do not count, and no free time reaches beyond it. */
  cutoff: Ms
  /** How long a booking may last, and how far ahead it may begin, in minutes; nothing and 0 set no limit. */
  maxDurationTime?: number | null | undefined
  leadTime?: number | null | undefined
}

/** Finds the free time between the bookings of one room or desk. Made anew for every question. */
export class Calendar<Booking extends CalendarBooking> {
  readonly events: readonly Booking[]

  constructor(
    events: readonly Booking[],
    private readonly limits: Limits,
  ) {
    this.events = inOrder(events)
  }

  /** What has not ended by then. */
  getNextEvents(time = this.limits.now): Booking[] {
    return this.events.filter(({ start, end }) => end > time && start < this.limits.cutoff)
  }

  getNextEvent(time = this.limits.now): Booking | undefined {
    return this.getNextEvents(time)[0]
  }

  /** Something is booked then, or begins before so many minutes have passed. */
  isBusyAt(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): boolean {
    return this.getNextEvents(time).some(({ start }) => start < time + minutes * MINUTE)
  }

  /** The first free time from then on in which a booking of so many minutes can begin. */
  findNextBookableTime(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): TimeRange | undefined {
    const { now, cutoff, maxDurationTime, leadTime } = this.limits
    if (minutes > (maxDurationTime || Infinity)) return undefined
    const free = findFreeStretch(this.events, { start: time, end: cutoff }, minutes * MINUTE)
    return free && free.start - now <= (leadTime || Infinity) * MINUTE ? free : undefined
  }

  hasBookableTime(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): boolean {
    return this.findNextBookableTime(time, minutes) !== undefined
  }

  /** A booking of so many minutes can begin just then. */
  canFitEvent(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): boolean {
    return this.findNextBookableTime(time, minutes)?.start === time
  }

  /** Until when a booking can be made longer: to the next quarter of an hour, or to the booking that comes before it. */
  getNextExtendableTime({ start, end }: TimeRange): Ms | undefined {
    const limit = roundToMinutes(MIN_BOOKING_MINUTES, this.limits.cutoff)
    const next = this.getNextEvent(end)
    if (end >= limit || (next && next.start < end + MINUTE)) return undefined
    const extended = Math.min(nextQuarterHour(end), next?.start ?? limit)
    return extended - start > (this.limits.maxDurationTime || Infinity) * MINUTE ? undefined : extended
  }
}

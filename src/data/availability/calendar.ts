import type { Id, Ms } from '../../base/records/common'
import { nextQuarterHour, roundToMinutes, type TimeRange } from '../../base/time/time-utils'
import { MINUTE } from '../../base/time/time-zone'

/** The shortest booking, which is also the step of the booking grid. */
export const MIN_BOOKING_MINUTES = 15

export interface CalendarBooking extends TimeRange {
  reservationId?: Id
  reservedByCurrentUser?: boolean
}

export const inOrder = <T extends TimeRange>(bookings: readonly T[]): T[] =>
  [...bookings].sort((a, b) => a.start - b.start)

/**
 * The first free range in `window` that lasts at least `length`. `bookings` must be sorted by start and may overlap or
 * contain each other.
 */
function findFreeRange(bookings: readonly TimeRange[], window: TimeRange, length: Ms): TimeRange | undefined {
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
  /** Bookings that start at or after this time are ignored, and free time ends here. */
  cutoff: Ms
  /** The maximum booking length and how far ahead a booking may start, in minutes. Missing or 0 means no limit. */
  maxDurationTime?: number | null | undefined
  leadTime?: number | null | undefined
}

/** Finds free time between the bookings of one room or desk. Immutable: create a new one for each query. */
export class Calendar<Booking extends CalendarBooking> {
  readonly events: readonly Booking[]

  constructor(
    events: readonly Booking[],
    private readonly limits: Limits,
  ) {
    this.events = inOrder(events)
  }

  /** Bookings that end after `time` and start before the cutoff. */
  getNextEvents(time = this.limits.now): Booking[] {
    return this.events.filter(({ start, end }) => end > time && start < this.limits.cutoff)
  }

  getNextEvent(time = this.limits.now): Booking | undefined {
    return this.getNextEvents(time)[0]
  }

  /** The user's own bookings that end after `time`. Without `withCutoff`, later days count too. */
  getMyNextEvents(time = this.limits.now, withCutoff = true): Booking[] {
    const upcoming = withCutoff ? this.getNextEvents(time) : this.events.filter(({ end }) => end > time)
    return upcoming.filter(({ reservedByCurrentUser }) => reservedByCurrentUser)
  }

  getMyNextEvent(time = this.limits.now): Booking | undefined {
    return this.getMyNextEvents(time)[0]
  }

  /** Whether a booking is in progress at `time` or starts within `minutes`. */
  isBusyAt(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): boolean {
    return this.getNextEvents(time).some(({ start }) => start < time + minutes * MINUTE)
  }

  /** The first free range from `time` on that fits a booking of `minutes` within the limits. */
  findNextBookableTime(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): TimeRange | undefined {
    const { now, cutoff, maxDurationTime, leadTime } = this.limits
    if (minutes > (maxDurationTime || Infinity)) return undefined
    const free = findFreeRange(this.events, { start: time, end: cutoff }, minutes * MINUTE)
    return free && free.start - now <= (leadTime || Infinity) * MINUTE ? free : undefined
  }

  hasBookableTime(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): boolean {
    return this.findNextBookableTime(time, minutes) !== undefined
  }

  /** Whether a booking of `minutes` can start exactly at `time`. */
  canFitEvent(time = this.limits.now, minutes = MIN_BOOKING_MINUTES): boolean {
    return this.findNextBookableTime(time, minutes)?.start === time
  }

  /** The end to which a booking can be extended: the next quarter hour, or the next booking's start if earlier. */
  getNextExtendableTime({ start, end }: TimeRange): Ms | undefined {
    const limit = roundToMinutes(MIN_BOOKING_MINUTES, this.limits.cutoff)
    const next = this.getNextEvent(end)
    if (end >= limit || (next && next.start < end + MINUTE)) return undefined
    const extended = Math.min(nextQuarterHour(end), next?.start ?? limit)
    return extended - start > (this.limits.maxDurationTime || Infinity) * MINUTE ? undefined : extended
  }
}

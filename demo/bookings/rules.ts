import type { Hms } from '../../src/base/records/common'
import type { BuildingRecord } from '../../src/base/records/places'
import { addDays, dayAt, MINUTE, momentAt, weekdayOf } from '../seed/days'
import type { User } from '../session/users'
import { StreamErrorBody } from '../stream/source'
import type { World } from '../world'
import { createBookings } from './bookings'
import type { Booking } from './usual-bookings'

export type TimeRange = Pick<Booking, 'start' | 'end'>

/** A booking may start up to this long in the past, so that the current quarter hour is bookable. */
const QUARTER = 15 * MINUTE

const errorFactory = (errorType: string, errorMessage: string) => () => new StreamErrorBody({ errorType, errorMessage })
export const notFound = errorFactory('NOT_FOUND', 'This booking no longer exists.')
export const notAllowed = errorFactory('NOT_ALLOWED', 'You cannot change this booking.')
export const noCalendarAccess = errorFactory(
  'NOT_ALLOWED',
  'This room is booked through your calendar. Please allow access to it first.',
)
export const outOfRange = errorFactory('OUT_OF_RANGE', 'Bookings are not possible at that time.')

/** Finds a booking made by or for the user. Throws if it does not exist or belongs to another user. */
export function findOwn(world: World, user: User, id: unknown): Booking {
  const booking = world.of(createBookings).find(String(id))
  if (!booking) throw notFound()
  if (![booking.personId, booking.madeBy].includes(user.id)) throw notAllowed()
  return booking
}

interface Terms {
  opens: Hms
  closes: Hms
  /** The last day that can be booked, counted from today. */
  daysAhead: number
  /** The existing booking, for an update. Its start may already be in the past. */
  before?: Booking | undefined
}

/** Throws unless the range is within the opening hours of one working day in the advance booking period. */
export function checkTime(world: World, building: BuildingRecord, { start, end }: TimeRange, terms: Terms): void {
  const { tz, nonWorkingDays } = building
  const { opens, closes, daysAhead, before } = terms
  const now = world.clock.now()
  const earliest = Math.min(now - QUARTER, before?.start ?? now)
  if (!(start < end && start >= earliest && end > now)) throw outOfRange()
  const day = dayAt(tz, start)
  // A booking from before a change of the opening hours may keep its start and end.
  const own = before && dayAt(tz, before.start) === day ? before : undefined
  const isOpen =
    start >= Math.min(momentAt(tz, day, opens), own?.start ?? Infinity) &&
    end <= Math.max(momentAt(tz, day, closes || '24:00'), own?.end ?? 0)
  const isFarAhead = day > addDays(dayAt(tz, now), daysAhead)
  if (!isOpen || isFarAhead || nonWorkingDays.includes(weekdayOf(day) + 1)) throw outOfRange()
}

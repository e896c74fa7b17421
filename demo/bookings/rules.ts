import type { Hms } from '../../src/base/records/common'
import type { BuildingRecord } from '../../src/base/records/places'
import { addDays, dayAt, MINUTE, momentAt, weekdayOf } from '../seed/days'
import type { User } from '../session/users'
import { StreamErrorBody } from '../stream/source'
import type { World } from '../world'
import { createBookings } from './bookings'
import type { Booking } from './usual-bookings'

type Stretch = Pick<Booking, 'start' | 'end'>

/** A booking may begin in the quarter of an hour that is already running. */
const QUARTER = 15 * MINUTE

const refusal = (errorType: string, errorMessage: string) => () => new StreamErrorBody({ errorType, errorMessage })
export const notFound = refusal('NOT_FOUND', 'This booking no longer exists.')
export const notAllowed = refusal('NOT_ALLOWED', 'You cannot change this booking.')
export const outOfRange = refusal('OUT_OF_RANGE', 'Bookings are not possible at that time.')

/** A booking that the user may change: made by them, or for them. */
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
  /** As the booking was, if it is being changed: it may have begun. */
  before?: Booking | undefined
}

/** Refuses what does not lie within the hours of one working day that can be booked now. */
export function checkTime(world: World, building: BuildingRecord, { start, end }: Stretch, terms: Terms): void {
  const { tz, nonWorkingDays } = building
  const { opens, closes, daysAhead, before } = terms
  const now = world.clock.now()
  const earliest = Math.min(now - QUARTER, before?.start ?? now)
  if (!(start < end && start >= earliest && end > now)) throw outOfRange()
  const day = dayAt(tz, start)
  const isOpen = start >= momentAt(tz, day, opens) && end <= momentAt(tz, day, closes || '24:00')
  const isFarAhead = day > addDays(dayAt(tz, now), daysAhead)
  if (!isOpen || isFarAhead || nonWorkingDays.includes(weekdayOf(day) + 1)) throw outOfRange()
}

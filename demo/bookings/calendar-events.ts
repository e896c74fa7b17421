import type { Booking as BookingRecord } from '../../src/base/records/bookings'
import type { Id, Ms } from '../../src/base/records/common'
import { preferencesOf } from '../people/preferences'
import { DAY, dayAt, momentAt } from '../seed/days'
import { personById } from '../seed/people'
import type { World } from '../world'
import type { Booking } from './usual-bookings'

/** The range from the start of today to the end of the last bookable day. */
export function bookableDays(world: World, timeZone = 'UTC'): [from: Ms, to: Ms] {
  const today = momentAt(timeZone, dayAt(timeZone, world.clock.now()))
  return [today, today + 15 * DAY]
}

export function groupByPlace(bookings: readonly Booking[]): ReadonlyMap<Id, readonly Booking[]> {
  const places = new Map<Id, Booking[]>()
  for (const booking of bookings) {
    const list = places.get(booking.placeId)
    if (list) list.push(booking)
    else places.set(booking.placeId, [booking])
  }
  return places
}

/** Converts a booking to a calendar event of its desk or room, as seen by the given user. */
export function toEvent(world: World, { id, start, end, personId }: Booking, userId: Id): BookingRecord {
  const { firstName, lastName } = personById.get(personId)!
  return {
    reservationId: id,
    start,
    end,
    reservedByCurrentUser: personId === userId,
    bookedBy: `${firstName} ${lastName}`,
    userId: personId,
    userWorkspaceShared: preferencesOf(world, personId).workspaceShared ?? false,
  }
}

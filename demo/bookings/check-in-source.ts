/*
 * Provides a user's desk check-ins to the stream and handles the two answers to the check-in
 * prompt. Reading and both actions go through `openCheckIns`, so a user can only act on a check-in
 * that the stream would also show. The state itself is kept by the bookings, where a confirmed
 * check-in prevents the automatic release.
 */
import type { DeskCheckIn } from '../../src/base/records/stream'
import { createBuildings } from '../places/buildings'
import { MINUTE } from '../seed/days'
import { desks } from '../seed/desks'
import type { User } from '../session/users'
import type { Source } from '../stream/source'
import type { World } from '../world'
import { createBookings } from './bookings'
import { mayCheckIn } from './check-ins'
import { notAllowed, notFound } from './rules'

/** The user's check-ins whose check-in window has opened, including confirmed ones. */
function openCheckIns(world: World, user: User): DeskCheckIn[] {
  const bookings = world.of(createBookings)
  // Released bookings are already left out here. Rooms and buildings without check-in give `null`,
  // which `flatMap` drops through the empty list.
  return bookings
    .madeByOrFor(user.id)
    .flatMap(booking => bookings.checkInOf(booking) ?? [])
    .filter(({ buildingId, start }) => {
      const { checkInStart } = world.of(createBuildings).get(buildingId)!
      // `checkInStart` is in minutes: with a value of 60, a booking at 09:00 appears from 08:00
      // on.
      return world.clock.now() >= start - checkInStart * MINUTE
    })
}

function findCheckIn(world: World, user: User, id: unknown): DeskCheckIn {
  const found = openCheckIns(world, user).find(({ checkInId }) => checkInId === id)
  // Also covers another user's check-in and one whose window has not opened yet.
  if (!found) throw notFound()
  return found
}

/** Stream source for desk check-ins. */
export const checkInSource: Source = {
  read(world, user, _params, since) {
    // Reports only a release later than `since`, so a read with a newer `since` does not announce
    // the same desk again.
    const lost = world.of(createBookings).lostSince(user.id, since)
    return {
      desk: openCheckIns(world, user),
      ...(lost ? { entry: { visname: desks.get(lost.placeId)!.name } } : {}),
    }
  },
  actions: {
    confirm(world, user, { id }) {
      const checkIn = findCheckIn(world, user, id)
      // A second confirmation fails here, because the first one has set the status to 1.
      if (!mayCheckIn(checkIn)) throw notAllowed()
      world.of(createBookings).changeCheckIn(checkIn.reservationId, { status: 1, isModalShown: true })
    },
    no_action(world, user, { id }) {
      const { reservationId } = findCheckIn(world, user, id)
      // Leaves the status alone, so the desk is still released if no check-in follows.
      world.of(createBookings).changeCheckIn(reservationId, { isModalShown: true })
    },
  },
}

/*
 * Answers the desk stream: it joins the desks of a floor with their bookings and a simulated
 * occupancy, and hands the write actions to the request handlers. Two separate lookups feed each
 * read, one for the events to show and one for the desks in use at this moment.
 */
import type { DeskDetails } from '../../src/base/records/bookings'
import type { Id, Sec } from '../../src/base/records/common'
import { desksOf } from '../seed/desks'
import type { User } from '../session/users'
import type { Source } from '../stream/source'
import type { World } from '../world'
import { createBookings } from './bookings'
import { bookableDays, groupByPlace, toEvent } from './calendar-events'
import { cancelDesks, changeDesk, reserveDesk } from './desk-requests'
import { occupancyOf } from './occupancy'

/** Selects the desks of a floor, optionally limited to a time range or to one desk. */
interface Query {
  floorId?: Id
  start_date?: Sec
  end_date?: Sec
  deskId?: Id
}

function readDesks(world: World, user: User, { floorId = '', start_date, end_date, deskId }: Query): DeskDetails[] {
  const desks = desksOf(floorId)
  const bookings = world.of(createBookings)
  // Without both limits, the range is the bookable days in the time zone of the first desk. The
  // optional access covers a floor with no desks.
  const [from, to] =
    start_date && end_date ? [start_date * 1000, end_date * 1000] : bookableDays(world, desks[0]?.building.tz)
  const booked = groupByPlace(bookings.ofDesks(floorId, from, to))
  const now = world.clock.now()
  // A range of one millisecond asks for the present moment only. The requested range cannot answer
  // this, as it may lie on another day.
  const taken = groupByPlace(bookings.ofDesks(floorId, now, now + 1))
  // The filter for one desk applies to the result only. `desks.length` remains the count of the
  // whole floor, which the simulated sensor needs to give a desk the same state in both kinds of
  // query.
  return desks
    .filter(({ id }) => deskId === undefined || id === deskId)
    .map(desk => ({
      id: desk.id,
      visname: desk.name,
      description: desk.description,
      x: desk.x,
      y: desk.y,
      isBookable: desk.isBookable,
      occupancyEnabled: true,
      occupancy: occupancyOf(world, desk, desks.length, taken.has(desk.id)),
      checkIn: desk.building.hasDeskCheckin,
      building: desk.building.id,
      buildingName: desk.building.fullname,
      buildingShortname: desk.building.shortname,
      floorName: desk.floor.name,
      neighborhood: desk.neighborhoodId,
      events: (booked.get(desk.id) ?? []).map(booking => toEvent(world, booking, user.id)),
    }))
}

/** The desks of a floor with their bookings. */
export const deskSource: Source = {
  read: (world, user, params) => ({ entries: readDesks(world, user, params) }),
  actions: { reserve: reserveDesk, update: changeDesk, cancel: cancelDesks },
}

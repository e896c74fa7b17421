/*
 * Lists a user's own reservations for the stream, in one shape for desks and another for rooms. A
 * read fetches the bookings once and splits them by whether the place id is a known desk or a
 * known room. There are no actions, so this source is read-only.
 */
import type { DeskReservation, RoomReservation } from '../../src/base/records/bookings'
import { desks, rooms } from '../seed/desks'
import { personById } from '../seed/people'
import type { Source } from '../stream/source'
import { createBookings } from './bookings'
import type { Booking } from './usual-bookings'

/**
 * The organizer is the person who will use the desk, not the one who booked it. If u-a books for
 * u-b, `organizer` is the email of u-b and `organizedFor` is u-b. For one's own booking
 * `organizedFor` is null.
 */
function toDeskReservation({ id, placeId, start, end, personId, madeBy }: Booking): DeskReservation {
  // The lookups assume that the person and the desk exist. An unknown id would throw here and fail
  // the whole read.
  const { email, firstName, lastName } = personById.get(personId)!
  const { x, y, name, description, building, floor, neighborhoodId } = desks.get(placeId)!
  return {
    id,
    start,
    end,
    organizer: email,
    organizedFor: personId === madeBy ? null : personId,
    organizerName: `${firstName} ${lastName}`,
    desk: {
      id: placeId,
      visname: name,
      description,
      x,
      y,
      building: building.id,
      buildingName: building.fullname,
      buildingShortname: building.shortname,
      floorId: floor.id,
      floorName: floor.name,
      neighborhoodId,
      checkIn: building.hasDeskCheckin,
      algoliaObjectId: `o-${placeId}`,
    },
  }
}

function toRoomReservation({ id, placeId, start, end, meeting }: Booking): RoomReservation {
  const { name, building, floor } = rooms.get(placeId)!
  return {
    id,
    title: meeting?.title ?? '',
    start,
    end,
    building: { id: building.id, shortname: building.shortname, fullname: building.fullname },
    floor: { id: floor.id, name: floor.name },
    room: { id: placeId, visname: name },
  }
}

/** Stream source for the reservations made by or for the user. */
export const reservationSource: Source = {
  read(world, user) {
    const own = world.of(createBookings).madeByOrFor(user.id)
    return {
      desk: own.filter(({ placeId }) => desks.has(placeId)).map(toDeskReservation),
      room: own.filter(({ placeId }) => rooms.has(placeId)).map(toRoomReservation),
    }
  },
  actions: {},
}

/*
 * Serves the room stream: reads combine the rooms of a floor with their calendars and simulated
 * occupancy, and actions book, change or cancel a room for the user. Reserving and updating share
 * one conversion from request to booking, which throws before anything is stored. Updating and
 * cancelling first look up the existing booking, which must be the user's own.
 */
import type { RoomBooking, RoomDetails } from '../../src/base/records/bookings'
import type { Id, Ms } from '../../src/base/records/common'
import { createAccess } from '../calendar/calendar'
import { createBuildings } from '../places/buildings'
import { MINUTE } from '../seed/days'
import { rooms, roomsOf, type Room } from '../seed/desks'
import type { User } from '../session/users'
import { StreamErrorBody, type Params, type Source } from '../stream/source'
import type { World } from '../world'
import { createBookings } from './bookings'
import { bookableDays, groupByPlace, toEvent } from './calendar-events'
import { occupancyOf } from './occupancy'
import { checkTime, findOwn, noCalendarAccess, notFound, outOfRange, type TimeRange } from './rules'
import type { Booking } from './usual-bookings'

/** Room occupancy changes every 2 minutes, half as often as desk occupancy. */
const PACE = 2

function readRooms(world: World, user: User, floorId: Id): RoomDetails[] {
  const all = roomsOf(floorId)
  const bookings = world.of(createBookings)
  // The first room supplies the time zone for the whole floor. On a floor without rooms it is
  // undefined, and the result is an empty list.
  const booked = groupByPlace(bookings.ofRooms(floorId, ...bookableDays(world, all[0]?.building.tz)))
  const now = world.clock.now()
  return all.map(room => {
    const events = booked.get(room.id) ?? []
    // The end is exclusive: a booking from 9:00 to 10:00 no longer occupies the room at 10:00
    // sharp.
    const isTaken = events.some(({ start, end }) => start <= now && now < end)
    return {
      id: room.id,
      visname: room.name,
      description: room.description,
      capacity: room.capacity,
      imageUrl: `/media/places/${room.id}.svg`,
      neighborhood: room.neighborhoodId,
      isBookable: room.isBookable,
      hasCalendarFeed: room.hasCalendarFeed,
      occupancy: room.occupancyEnabled ? occupancyOf(world, room, all.length, isTaken, PACE) : 'disabled',
      workOrderEnabled: room.workOrderEnabled,
      maxDurationTime: room.maxDurationTime,
      leadTime: room.leadTime,
      calendarKind: room.calendarKind,
      location: { occupancyEnabled: room.occupancyEnabled },
      // Object.assign is many times faster here than spreading both objects.
      events: events.map(booking => Object.assign(toEvent(world, booking, user.id), booking.meeting!)),
    }
  })
}

/** The calendar creates the link of a Teams meeting, and keeps it when the meeting changes. */
const onlineMeetingLink = (roomId: Id, start: Ms, before?: Booking) =>
  before?.meeting?.isOnline ? before.meeting.meetingLink : `https://teams.birch.test/meeting/${roomId}-${start}`

/** Throws unless the room is bookable and free at that time. */
function checkRoomTime(world: World, room: Room, { start, end }: TimeRange, before?: Booking): void {
  const building = world.of(createBuildings).get(room.building.id)!
  const { dayStart: opens, dayEnd: closes, roomAdvanceBookingPeriod } = building
  // The room period counts today as its first day, while `daysAhead` counts from today as zero. A
  // period of 1 therefore allows today only, and 7 allows today and the six days after it.
  checkTime(world, building, { start, end }, { opens, closes, daysAhead: roomAdvanceBookingPeriod - 1, before })
  // A room without a maximum has no limit. With a maximum of 60, a meeting of exactly 60 minutes
  // passes and one of 61 fails.
  const isTooLong = end - start > (room.maxDurationTime ?? Infinity) * MINUTE
  // Here `leadTime` is the furthest a start may lie ahead, in minutes, and not a minimum notice.
  // With 1440, a start more than 24 hours from now is rejected.
  const isTooEarly = start - world.clock.now() > (room.leadTime ?? Infinity) * MINUTE
  if (!room.isBookable || isTooLong || isTooEarly) throw outOfRange()

  const conflicting = world.of(createBookings).ofPlace(room.id, start, end)
  // The booking being changed does not count as a conflict, so a meeting can move to a time that
  // overlaps its old one.
  if (conflicting.some(({ id }) => id !== before?.id))
    throw new StreamErrorBody({ errorType: 'ROOM_TAKEN', errorMessage: 'This room is already booked at that time.' })
}

/** Validates a room request and converts it to a booking. Throws if the room cannot be booked at that time. */
function toBooking(world: World, user: User, params: Params, before?: Booking): Omit<Booking, 'id'> {
  const { locationId, startDate, endDate, ...meeting } = params as unknown as RoomBooking
  const room = rooms.get(locationId)
  if (!room) throw notFound()
  // This comes before the time checks, so a user without calendar access is asked for it whatever
  // time was requested. `allowed` is the set that the calendar routes fill.
  if (room.calendarKind === 'OFFICE_365' && !world.of(createAccess).allowed.has(user.id)) throw noCalendarAccess()
  const [start, end] = [Date.parse(startDate), Date.parse(endDate)]
  // A meeting made in an office calendar may break the rules, and can still be renamed or shortened.
  const isWithinBefore = before && before.start <= start && start < end && end <= before.end
  if (!isWithinBefore) checkRoomTime(world, room, { start, end }, before)
  // The fields are picked by name because `meeting` holds all remaining parameters. On an update
  // that includes `reservationId`, which must not end up in the stored meeting.
  const { title, description = '', meetingLink, isOnline, attendees } = meeting
  // An empty title gets the default, since `||` also replaces an empty string. For an online
  // meeting the link sent by the client is ignored.
  return {
    placeId: locationId,
    start,
    end,
    personId: user.id,
    madeBy: user.id,
    meeting: {
      title: title || `${user.whoami.name}'s Reservation via Auralo`,
      description,
      meetingLink: isOnline ? onlineMeetingLink(locationId, start, before) : meetingLink,
      isOnline,
      attendees,
    },
  }
}

/** The rooms of a floor with their calendars. */
export const roomSource: Source = {
  read: (world, user, { floorId }) => ({ entries: readRooms(world, user, floorId as Id) }),
  actions: {
    reserve(world, user, params) {
      world.of(createBookings).add(toBooking(world, user, params))
    },
    update(world, user, params) {
      const before = findOwn(world, user, params.reservationId)
      // Passing `before` lets the conversion keep an existing online link and tell the old booking
      // from a real conflict.
      world.of(createBookings).change(before, toBooking(world, user, params, before))
    },
    cancel(world, user, { reservationId }) {
      world.of(createBookings).remove(findOwn(world, user, reservationId).id)
    },
  },
}

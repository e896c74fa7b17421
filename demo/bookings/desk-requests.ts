/*
 * Handles the requests that book, change and cancel desks. Request data becomes a booking without
 * an id, is checked against the building's rules and the existing bookings, and only then reaches
 * the bookings store of the world. Each operation finishes its checks before its first write, so a
 * rejected request changes nothing. Failures are thrown as stream errors.
 */
import type { BookItem } from '../../src/base/records/bookings'
import type { Id, Sec } from '../../src/base/records/common'
import { createBuildings } from '../places/buildings'
import { desks } from '../seed/desks'
import { personById } from '../seed/people'
import type { User } from '../session/users'
import { StreamErrorBody, type Contents, type Params } from '../stream/source'
import type { World } from '../world'
import { createBookings } from './bookings'
import { checkTime, findOwn, notAllowed, notFound, outOfRange } from './rules'
import type { Booking } from './usual-bookings'

/**
 * Request times are in seconds and bookings use milliseconds, so 1,800,000 becomes 1,800,000,000.
 * A null or absent `organized_for` means that the user books for themselves.
 */
const toBooking = (user: User, placeId: Id, { startDate, endDate, organized_for }: BookItem): Omit<Booking, 'id'> => ({
  placeId,
  start: startDate * 1000,
  end: endDate * 1000,
  personId: organized_for ?? user.id,
  madeBy: user.id,
})

/** Throws if the time is not bookable, or if the desk or the person has an overlapping booking. */
function check(world: World, requested: Omit<Booking, 'id'>, before?: Booking): void {
  const { placeId, personId, madeBy, start, end } = requested
  const desk = desks.get(placeId)
  if (!desk || !personById.has(personId)) throw notFound()
  // The rules are read from the world's building record, not from `desk.building`.
  const building = world.of(createBuildings).get(desk.building.id)!
  if (personId !== madeBy && !building.delegateDeskBooking) throw notAllowed()
  if (!desk.isBookable) throw outOfRange()
  const { deskReservationStart: opens, deskReservationEnd: closes, deskAdvanceBookingPeriod: daysAhead } = building
  checkTime(world, building, requested, { opens, closes, daysAhead, before })

  const bookings = world.of(createBookings)
  // Room bookings are dropped here, so a person may hold a room and a desk at the same time.
  const elsewhere = bookings.ofPerson(personId, start, end).filter(booking => desks.has(booking.placeId))
  // On an update, the booking being changed is skipped. Otherwise extending 9–12 to 9–13 would
  // conflict with itself. For a new booking `before?.id` is undefined, so any booking found
  // counts.
  const conflicting = [...bookings.ofPlace(placeId, start, end), ...elsewhere].find(({ id }) => id !== before?.id)
  if (!conflicting) return
  // This can be another desk than the requested one, when the person already has a booking
  // elsewhere.
  const taken = desks.get(conflicting.placeId)!
  throw new StreamErrorBody({
    errorType: 'OVERLAP',
    errorMessage: 'Desk Booking is not completed!',
    errorParams: { building: taken.building.fullname, floor: taken.floor.name, desk: taken.name },
  })
}

/** Books all requested time ranges or none. The legacy request has a single range instead of the `book` list. */
export function reserveDesk(world: World, user: User, params: Params): Contents {
  const { desk_id, book, start_date, end_date } = params as {
    desk_id: Id
    book?: BookItem[]
    start_date: Sec
    end_date: Sec
  }
  const forOneself = { organized_for: null, organizer: null, organizer_name: null }
  // Only a missing list falls back to the single range. An empty list stays empty and is rejected
  // below.
  const items = book ?? [{ startDate: start_date, endDate: end_date, ...forOneself }]
  const requested = items.map(item => toBooking(user, desk_id, item)).sort((a, b) => a.start - b.start)
  // `check` compares only with stored bookings, so overlaps within the request must be found here.
  // After sorting, each start is compared with the end before it: 9–10 and 10–11 pass, 9–11 and
  // 10–12 do not.
  if (requested.length === 0 || requested.some(({ start }, i) => start < (requested[i - 1]?.end ?? 0)))
    throw outOfRange()
  for (const one of requested) check(world, one)
  const made = requested.map(one => world.of(createBookings).add(one))
  return { reservations: made.map(({ start, end }) => ({ start, end })) }
}

export function changeDesk(world: World, user: User, params: Params): void {
  const before = findOwn(world, user, params.reservationId)
  // The desk cannot change, because its id comes from the existing booking. The original maker is
  // kept too, even when the person the booking is for makes the change.
  const requested = { ...toBooking(user, before.placeId, params as unknown as BookItem), madeBy: before.madeBy }
  check(world, requested, before)
  world.of(createBookings).change(before, requested)
}

export function cancelDesks(world: World, user: User, { multipleReservationIds }: Params): void {
  // All ids are resolved before the first removal, so one unknown or foreign id cancels nothing.
  const own = (multipleReservationIds as Id[]).map(id => findOwn(world, user, id))
  for (const { id } of own) world.of(createBookings).remove(id)
}

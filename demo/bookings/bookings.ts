import type { Id, Ms } from '../../src/base/records/common'
import type { DeskCheckIn } from '../../src/base/records/stream'
import { accounts } from '../seed/accounts'
import { DAY } from '../seed/days'
import { desks, rooms, roomsOf } from '../seed/desks'
import { personById, staffOf } from '../seed/people'
import type { World } from '../world'
import { daysBetween, type BuildingDay } from './building-days'
import { isReleased, toCheckIn } from './check-ins'
import { toFirstBooking } from './first-bookings'
import { usualDesk, usualRooms, type Booking } from './usual-bookings'

/** The days of a time range in the building's time zone. Empty for a floor without rooms, where nothing is bookable. */
function daysOn(floorId: Id, from: Ms, to: Ms): BuildingDay[] {
  const [room] = roomsOf(floorId)
  return room ? daysBetween(room.building.tz!, from, to) : []
}

/**
 * Desk and room bookings. Stores only the accounts' initial bookings and later changes; the recurring ("usual")
 * bookings are computed from the seed.
 */
class Bookings {
  #made = new Map<Id, Booking>()
  #count = 0
  /** Ids of generated bookings that are hidden because they overlap an account's initial booking. */
  #dropped = new Set<Id>()
  #checkIns = new Map<Id, Partial<DeskCheckIn>>()

  constructor(private readonly world: World) {
    for (const { name, bookings = [] } of accounts)
      for (const first of bookings) {
        const booking = toFirstBooking(`u-${name}`, first, world.startedAt)
        const { placeId, personId, start, end } = booking
        for (const { id } of this.ofPlace(placeId, start, end)) this.#dropped.add(id)
        if (desks.has(placeId)) for (const { id } of this.ofPerson(personId, start, end)) this.#dropped.add(id)
        if (first.wasPrompted) this.changeCheckIn(booking.id, { isModalShown: true })
        this.#made.set(booking.id, booking)
      }
  }

  /** The desk bookings of a floor that overlap a time range, sorted by start. */
  ofDesks(floorId: Id, from: Ms, to: Ms): Booking[] {
    const usual = daysOn(floorId, from, to).flatMap(day =>
      staffOf(floorId).flatMap(person => usualDesk(person, day, this.world.seed) ?? []),
    )
    return this.#between(from, to, usual, ({ placeId }) => desks.get(placeId)?.floor.id === floorId)
  }

  /** The room bookings of a floor that overlap a time range, sorted by start. */
  ofRooms(floorId: Id, from: Ms, to: Ms): Booking[] {
    const usual = daysOn(floorId, from, to).flatMap(day => usualRooms(floorId, day, this.world.seed))
    return this.#between(from, to, usual, ({ placeId }) => rooms.get(placeId)?.floor.id === floorId)
  }

  /** The bookings of one desk or room that overlap a time range, sorted by start. */
  ofPlace(id: Id, from: Ms, to: Ms): Booking[] {
    const desk = desks.get(id)
    const all = desk ? this.ofDesks(desk.floor.id, from, to) : this.ofRooms(rooms.get(id)?.floor.id ?? '', from, to)
    return all.filter(({ placeId }) => placeId === id)
  }

  /** A person's bookings in a time range. Generated room bookings are not included. */
  ofPerson(id: Id, from: Ms, to: Ms): Booking[] {
    const person = personById.get(id)
    const usual = daysOn(person?.floorId ?? '', from, to).flatMap(day => usualDesk(person!, day, this.world.seed) ?? [])
    return this.#between(from, to, usual, ({ personId }) => personId === id)
  }

  /** Current and future bookings made by or for a person. Generated bookings are not included. */
  madeByOrFor(id: Id): Booking[] {
    const isTheirs = ({ personId, madeBy }: Booking) => personId === id || madeBy === id
    return this.#between(this.world.clock.now(), Infinity, [], isTheirs)
  }

  find(id: Id): Booking | undefined {
    const made = this.#made.get(id)
    if (made) return this.#isHeld(made) ? made : undefined
    // The id of a generated booking contains its person or room, and the day number.
    const [, owner = '', day = 0] = /^r-(.+?)-(\d{5})\b/.exec(id) ?? []
    const [from, to] = [Number(day) * DAY, (Number(day) + 2) * DAY]
    const candidates = rooms.has(owner) ? this.ofPlace(owner, from, to) : this.ofPerson(`u-${owner}`, from, to)
    return candidates.find(booking => booking.id === id)
  }

  add(details: Omit<Booking, 'id'>): Booking {
    const booking = { id: `r-new-${++this.#count}`, ...details }
    this.#made.set(booking.id, booking)
    return booking
  }

  change({ id }: Booking, details: Omit<Booking, 'id'>): void {
    this.#made.set(id, { id, ...details })
    // A booking that is moved into the future needs a new check-in.
    if (details.start > this.world.clock.now()) this.#checkIns.delete(id)
  }

  remove(id: Id): void {
    this.#made.delete(id)
  }

  checkInOf(booking: Booking): DeskCheckIn | null {
    return toCheckIn(booking, this.#checkIns.get(booking.id))
  }

  changeCheckIn(bookingId: Id, change: Partial<DeskCheckIn>): void {
    this.#checkIns.set(bookingId, { ...this.#checkIns.get(bookingId), ...change })
  }

  /** Finds a booking of the person that was released after `time` because of a missed check-in. */
  lostSince(personId: Id, time: Ms): Booking | undefined {
    return [...this.#made.values()].find(
      booking => booking.personId === personId && !this.#isHeld(booking) && this.checkInOf(booking)!.release > time,
    )
  }

  #isHeld(booking: Booking): boolean {
    return !isReleased(this.checkInOf(booking), this.world.clock.now())
  }

  #between(from: Ms, to: Ms, usual: Booking[], fits: (made: Booking) => boolean): Booking[] {
    const made = [...this.#made.values()].filter(booking => fits(booking) && this.#isHeld(booking))
    return [...usual.filter(({ id }) => !this.#dropped.has(id)), ...made]
      .filter(({ start, end }) => start < to && end > from)
      .sort((a, b) => a.start - b.start)
  }
}

export const createBookings = (world: World) => new Bookings(world)

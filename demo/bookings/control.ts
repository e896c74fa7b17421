import type { Id, Iso } from '../../src/base/records/common'
import type { DeskCheckIn } from '../../src/base/records/stream'
import { desks, rooms } from '../seed/desks'
import { personById } from '../seed/people'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'
import { createBookings } from './bookings'

/** Control methods for tests. They bypass the booking rules. */
export const controlBookings = (world: World) => ({
  /** Books a desk or room. `by` is an account name or a person id. */
  book(by: string, placeId: Id, start: Iso, end: Iso): Id {
    const person = personById.get(`u-${by}`) ?? personById.get(by)
    if (!person) throw new Error(`Unknown person: ${by}`)
    if (!desks.has(placeId) && !rooms.has(placeId)) throw new Error(`Unknown desk or room: ${placeId}`)
    const meeting = { title: 'Meeting', description: '', meetingLink: null, isOnline: false, attendees: [person.email] }
    const bookings = world.of(createBookings)
    const { id } = bookings.add({
      placeId,
      start: Date.parse(start),
      end: Date.parse(end),
      personId: person.id,
      madeBy: person.id,
      ...(rooms.has(placeId) ? { meeting } : {}),
    })
    // A booking that has already started counts as checked in; otherwise it could be released immediately.
    if (Date.parse(start) < world.clock.now()) bookings.changeCheckIn(id, { status: 1, isModalShown: true })
    world.of(createWatchers).changed()
    return id
  },
  checkIn(reservationId: Id, change: Partial<DeskCheckIn>): void {
    world.of(createBookings).changeCheckIn(reservationId, change)
    world.of(createWatchers).changed()
  },
})

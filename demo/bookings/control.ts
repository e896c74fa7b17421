import type { Id, Iso } from '../../src/base/records/common'
import type { DeskCheckIn } from '../../src/base/records/stream'
import { desks, rooms } from '../seed/desks'
import { personById } from '../seed/people'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'
import { createBookings } from './bookings'

/** What a test may do to bookings: no rule holds it back. */
export const controlBookings = (world: World) => ({
  /** By the name of an account or the id of anybody. */
  book(by: string, placeId: Id, start: Iso, end: Iso): Id {
    const person = personById.get(`u-${by}`) ?? personById.get(by)
    if (!person) throw new Error(`nobody is called ${by}`)
    if (!desks.has(placeId) && !rooms.has(placeId)) throw new Error(`no place is called ${placeId}`)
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
    // Who has been there for a while has checked in, or the desk would be free again.
    if (Date.parse(start) < world.clock.now()) bookings.changeCheckIn(id, { status: 1, isModalShown: true })
    world.of(createWatchers).changed()
    return id
  },
  checkIn(reservationId: Id, change: Partial<DeskCheckIn>): void {
    world.of(createBookings).changeCheckIn(reservationId, change)
    world.of(createWatchers).changed()
  },
})

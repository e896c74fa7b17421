import type { Occupancy } from '../../src/base/records/bookings'
import type { Id } from '../../src/base/records/common'
import { seededRandom } from '../seed/seeded-random'
import { MINUTE } from '../seed/days'
import type { World } from '../world'

interface Sensed {
  id: Id
  /** Among the desks or the rooms of its floor, from 1. */
  number: number
}

/**
 * What a sensor tells: some people do not come, others sit down without a booking. In turn, each place is otherwise
 * than usual for a minute; with rooms that happens every other minute.
 */
export function occupancyOf(
  { clock, seed }: World,
  place: Sensed,
  count: number,
  isTaken: boolean,
  pace = 1,
): Occupancy {
  const luck = seededRandom(place.id, seed)
  const isThere = isTaken ? luck > 0.2 : luck < 0.03
  const turn = Math.floor(clock.now() / MINUTE) / pace
  if (place.number === 1 + (turn % count)) return isThere ? 'recently-occupied' : 'occupied'
  if (isThere) return 'occupied'
  return !isTaken && luck < 0.05 ? 'recently-occupied' : 'unoccupied'
}

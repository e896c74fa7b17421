import type { Occupancy } from '../../src/base/records/bookings'
import type { Id } from '../../src/base/records/common'
import { seededRandom } from '../seed/seeded-random'
import { MINUTE } from '../seed/days'
import type { World } from '../world'

interface SensorPlace {
  id: Id
  /** The 1-based position among the desks or rooms of the floor. */
  number: number
}

/**
 * Simulates an occupancy sensor: some booked places stay empty, and some unbooked places are occupied. Every `pace`
 * minutes the next place on the floor flips its state for one minute.
 */
export function occupancyOf(
  { clock, seed }: World,
  place: SensorPlace,
  count: number,
  isTaken: boolean,
  pace = 1,
): Occupancy {
  const roll = seededRandom(place.id, seed)
  const isOccupied = isTaken ? roll > 0.2 : roll < 0.03
  const turn = Math.floor(clock.now() / MINUTE) / pace
  if (place.number === 1 + (turn % count)) return isOccupied ? 'recently-occupied' : 'occupied'
  if (isOccupied) return 'occupied'
  return !isTaken && roll < 0.05 ? 'recently-occupied' : 'unoccupied'
}

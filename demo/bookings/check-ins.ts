import type { Ms } from '../../src/base/records/common'
import type { DeskCheckIn } from '../../src/base/records/stream'
import { MINUTE } from '../seed/days'
import { desks } from '../seed/desks'
import { personById } from '../seed/people'
import type { Booking } from './usual-bookings'

/** Who does not check in within this time after the start loses the desk. */
const PATIENCE = 30 * MINUTE

export const hasCheckedIn = ({ status }: DeskCheckIn) => status === 1 || status === 2
export const mayCheckIn = ({ status }: DeskCheckIn) => status === 0 || status === 4

/** The check-in that belongs to a booking, with what has happened to it; null where nobody checks in. */
export function toCheckIn(booking: Booking, changes?: Partial<DeskCheckIn>): DeskCheckIn | null {
  const desk = desks.get(booking.placeId)
  if (!desk?.building.hasDeskCheckin) return null
  return {
    checkInId: `ci-${booking.id.slice(2)}`,
    reservationId: booking.id,
    status: 0,
    organizer: personById.get(booking.personId)!.email,
    isModalShown: false,
    autoCancel: true,
    start: booking.start,
    release: booking.start + PATIENCE,
    deskId: desk.id,
    deskName: desk.name,
    algoliaObjectId: `o-${desk.id}`,
    buildingId: desk.building.id,
    buildingShortname: desk.building.shortname,
    floorId: desk.floor.id,
    coordinates: { x: desk.x, y: desk.y },
    ...changes,
  }
}

/** Whether somebody else may have the desk by now. */
export const isReleased = (checkIn: DeskCheckIn | null, now: Ms) =>
  checkIn !== null && checkIn.autoCancel && !hasCheckedIn(checkIn) && now >= checkIn.release

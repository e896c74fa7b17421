import type { Ms } from '../../src/base/records/common'
import type { DeskCheckIn } from '../../src/base/records/stream'
import { MINUTE } from '../seed/days'
import { desks } from '../seed/desks'
import { personById } from '../seed/people'
import type { Booking } from './usual-bookings'

/** A desk is released if the user has not checked in this long after the booking starts. */
const GRACE_PERIOD = 30 * MINUTE

export const hasCheckedIn = ({ status }: DeskCheckIn) => status === 1 || status === 2
export const mayCheckIn = ({ status }: DeskCheckIn) => status === 0 || status === 4

/**
 * Builds the check-in of a booking with `changes` applied. Returns null for rooms and for buildings without check-in.
 */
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
    release: booking.start + GRACE_PERIOD,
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

/** Whether the booking was cancelled automatically because the check-in was missed. */
export const isReleased = (checkIn: DeskCheckIn | null, now: Ms) =>
  checkIn !== null && checkIn.autoCancel && !hasCheckedIn(checkIn) && now >= checkIn.release

import type { DeskReservation } from '../../../base/records/bookings'
import type { DeskCheckIn } from '../../../base/records/stream'
import { dateFormatters } from '../../../base/time/date-formatters'
import { isSameId } from '../../../base/utils/id-utils'

/** Flattens a reservation and joins it with its check-in. */
export function toDeskBooking(reservation: DeskReservation, checkIns: readonly DeskCheckIn[]) {
  const { id, start, end, desk, organizer, organizedFor, organizerName } = reservation
  const checkIn = checkIns.find(({ reservationId }) => isSameId(reservationId, id))
  return {
    deskId: desk.id,
    deskName: desk.visname,
    buildingId: desk.building,
    buildingName: desk.buildingName,
    buildingShortname: desk.buildingShortname,
    floorName: desk.floorName,
    floorId: desk.floorId,
    coordinates: { x: desk.x, y: desk.y },
    start,
    end,
    reservationId: id,
    /** Whether the desk requires a check-in. */
    checkIn: desk.checkIn,
    checkInId: checkIn?.checkInId ?? null,
    checkInStatus: checkIn?.status ?? null,
    organizedFor,
    /** The e-mail address of the person the booking is for. */
    organizer,
    organizerName,
  }
}

export type DeskBooking = ReturnType<typeof toDeskBooking>

export type NamedDesk = Pick<DeskBooking, 'deskId' | 'deskName'>

/** Tells the buttons of several bookings apart for screen readers. */
export const describeBooking = ({ deskName, start }: Pick<DeskBooking, 'deskName' | 'start'>) =>
  `${deskName}, ${dateFormatters.monthDateAndTime(start)}`

/** The route parameters of a booking's detail page and edit page. */
export const toBookingParams = (booking: Pick<DeskBooking, 'floorId' | 'deskId' | 'reservationId'>) => ({
  floorId: booking.floorId,
  itemId: booking.deskId,
  bookingId: booking.reservationId,
})

export const mayCheckIn = (status: number | null | undefined) => status === 0 || status === 4
export const hasCheckedIn = (status: number | null | undefined) => status === 1 || status === 2

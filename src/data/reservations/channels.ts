import { looseObject, number } from 'valibot'
import { listOf, parseReply } from '../../base/parse-reply'
import type { BookItem, RoomBooking, RoomEvent } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import type { TimeRange } from '../../base/time/time-utils'
import { websocketService } from '../stream/websocket-service'

/*
 * What the user does to bookings. Each settles when the server has answered, or fails with a `StreamError`; how the
 * desks, rooms and bookings look then comes over their subscriptions.
 */

/** For whom a desk is booked; all null for oneself. */
export interface BookingDelegate {
  organizedFor: Id | null
  organizer: string | null
  organizerName: string | null
}

const toBookItem = ({ start, end }: TimeRange, delegate: BookingDelegate): BookItem => ({
  startDate: Math.floor(start / 1000),
  endDate: Math.floor(end / 1000),
  organized_for: delegate.organizedFor,
  organizer: delegate.organizer,
  organizer_name: delegate.organizerName,
})
const reserved = looseObject({ reservations: listOf(looseObject({ start: number(), end: number() })) })

export const deskReservationsChannel = {
  /** All or none of them; brings the bookings made. */
  async reserve(deskId: Id, bookings: TimeRange[], delegate: BookingDelegate): Promise<TimeRange[]> {
    const params = { desk_id: deskId, book: bookings.map(booking => toBookItem(booking, delegate)) }
    const { responseMap } = await websocketService.doAction({ action: 'reserve', dataType: 'desk', params })
    return parseReply<{ reservations: TimeRange[] }>(reserved, responseMap).reservations
  },
  async update(deskId: Id, reservationId: Id, booking: TimeRange, delegate: BookingDelegate): Promise<void> {
    const params = { deskId, reservationId, ...toBookItem(booking, delegate) }
    await websocketService.doAction({ action: 'update', dataType: 'desk', params })
  },
  async cancel(deskId: Id, multipleReservationIds: Id[], delegate?: BookingDelegate): Promise<void> {
    const params = { deskId, multipleReservationIds, ...delegate }
    await websocketService.doAction({ action: 'cancel', dataType: 'desk', params })
  },
}

export const roomChannel = {
  async reserve(booking: RoomBooking): Promise<void> {
    await websocketService.doAction({ action: 'reserve', dataType: 'room', params: booking })
  },
  /** With the booking as it stood before. */
  async updateReservation(
    booking: RoomBooking & { reservationId: Id; previousViewingEvent: Partial<RoomEvent> },
  ): Promise<void> {
    await websocketService.doAction({ action: 'update', dataType: 'room', params: booking })
  },
  async cancelReservation(reservationId: Id): Promise<void> {
    await websocketService.doAction({ action: 'cancel', dataType: 'room', params: { reservationId } })
  },
}

export const checkInsChannel = {
  /** Whether the server has confirmed it. */
  async checkIn(checkInId: Id): Promise<boolean> {
    const reply = await websocketService.doAction({
      action: 'confirm',
      dataType: 'check_ins',
      params: { id: checkInId },
    })
    return reply.actionStr === 'CONFIRMED'
  },
  /** The user closed the question without an answer. */
  async noAction(checkInId: Id): Promise<void> {
    await websocketService.doAction({ action: 'no_action', dataType: 'check_ins', params: { id: checkInId } })
  },
}

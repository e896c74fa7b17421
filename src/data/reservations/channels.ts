import { looseObject, number } from 'valibot'
import { listOf, parseReply } from '../../base/parse-reply'
import type { BookItem, RoomBooking, RoomEvent } from '../../base/records/bookings'
import type { Id, Sec } from '../../base/records/common'
import type { TimeRange } from '../../base/time/time-utils'
import { websocketService } from '../stream/websocket-service'

/*
 * Booking actions. Each resolves when the server responds, or rejects with a `StreamError`. The updated desks, rooms
 * and bookings arrive separately, through their subscriptions.
 */

/** The person for whom a desk is booked; all fields are null when users book for themselves. */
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

export const deskChannel = {
  /** Legacy request that books one time range for the user. The booking forms use `deskReservationsChannel`. */
  async reserve({ start, end, desk }: TimeRange<Sec> & { desk: { id: Id } }): Promise<void> {
    const params = { start_date: start, end_date: end, desk_id: desk.id }
    await websocketService.doAction({ action: 'reserve', dataType: 'desk', params })
  },
}

export const deskReservationsChannel = {
  /** Books all of the time ranges or none. Resolves with the created bookings. */
  async reserve(deskId: Id, bookings: TimeRange[], delegate: BookingDelegate): Promise<TimeRange[]> {
    const params = { desk_id: deskId, book: bookings.map(booking => toBookItem(booking, delegate)) }
    const { responseMap } = await websocketService.doAction({ action: 'reserve', dataType: 'desk', params })
    return parseReply(reserved, responseMap).reservations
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
  /** `previousViewingEvent` is the booking before the change. */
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
  /** Resolves with whether the server confirmed the check-in. */
  async checkIn(checkInId: Id): Promise<boolean> {
    const reply = await websocketService.doAction({
      action: 'confirm',
      dataType: 'check_ins',
      params: { id: checkInId },
    })
    return reply.actionStr === 'CONFIRMED'
  },
  /** Reports that the user dismissed the check-in prompt. */
  async noAction(checkInId: Id): Promise<void> {
    await websocketService.doAction({ action: 'no_action', dataType: 'check_ins', params: { id: checkInId } })
  },
}

/*
 * Keeps the user's room and desk bookings in a store fed by a stream subscription, with a schema
 * that describes the entries of both lists.
 */
import { defineStore } from 'pinia'
import { looseObject, number } from 'valibot'
import { anyRecord, id, listOf } from '../../base/parse-reply'
import type { DeskReservation, RoomReservation } from '../../base/records/bookings'
import { createSubscription } from '../stream/subscription'

interface Reservations {
  room: RoomReservation[]
  desk: DeskReservation[]
}

/**
 * Both kinds of booking need an id and numeric times, because lookups such as `reservationForDesk`
 * compare the times directly.
 */
const span = { id, start: number(), end: number() }
const reservations = looseObject({
  room: listOf(looseObject({ ...span, room: looseObject({ id }), floor: anyRecord, building: anyRecord })),
  desk: listOf(looseObject({ ...span, desk: looseObject({ id }) })),
})

/** The rooms and desks that the user has booked. */
export const useUserReservationsSubscription = defineStore('userReservations/subscription', () =>
  createSubscription<Reservations>('user_reservations', reservations),
)

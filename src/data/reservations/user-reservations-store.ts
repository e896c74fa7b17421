import { defineStore } from 'pinia'
import { looseObject, number } from 'valibot'
import { computed } from 'vue'
import { id, listOf } from '../../base/boundary'
import type { DeskReservation, RoomReservation } from '../../base/records/bookings'
import { createSubscription } from './subscription'

interface Reservations {
  room: RoomReservation[]
  desk: DeskReservation[]
}

const span = { id, start: number(), end: number() }
const reservations = looseObject({
  room: listOf(looseObject(span)),
  desk: listOf(looseObject({ ...span, desk: looseObject({ id }) })),
})

const byId = <T extends { id: string }>(list: T[]): Record<string, T | undefined> =>
  Object.fromEntries(list.map(each => [each.id, each]))

/** The rooms and desks that the user has booked. */
export const useUserReservationsSubscription = defineStore('userReservations/subscription', () => {
  const subscription = createSubscription<Reservations>('user_reservations', reservations)
  return {
    ...subscription,
    roomReservations: computed(() => byId(subscription.response.value.room)),
    deskReservations: computed(() => byId(subscription.response.value.desk)),
  }
})

/*
 * Maps each data type of the stream to the source that reads it and runs its actions; the Sources
 * type makes a missing entry a compile error.
 */
import { checkInSource } from '../bookings/check-in-source'
import { deskSource } from '../bookings/desk-source'
import { reservationSource } from '../bookings/reservation-source'
import { roomSource } from '../bookings/room-source'
import { favoriteSource } from '../people/favorites'
import { recentSource } from '../places/moves'
import type { Sources } from './source'

export const sources: Sources = {
  favorites: favoriteSource,
  recent_locations: recentSource,
  desk: deskSource,
  room: roomSource,
  user_reservations: reservationSource,
  check_ins: checkInSource,
}

import type { Occupancy } from '../../base/records/bookings'
import type { AvailabilityStatus } from './availability'

export type PlaceStatus = AvailabilityStatus | Exclude<Occupancy, 'disabled'>

/** The booking status if there is one, otherwise the occupancy sensor's status. */
export function getPlaceStatus(status: AvailabilityStatus | undefined, occupancy: Occupancy): PlaceStatus | undefined {
  return status ?? (occupancy === 'disabled' ? undefined : occupancy)
}

/** Like `getPlaceStatus`, but the sensor takes precedence when someone sits at an unbooked desk. */
export function getDeskStatus(status: AvailabilityStatus | undefined, occupancy: Occupancy): PlaceStatus | undefined {
  const isTaken = occupancy === 'occupied' || occupancy === 'recently-occupied'
  return getPlaceStatus(status === 'free' && isTaken ? undefined : status, occupancy)
}

const LAST = 6

/** Sort ranks for lists: the user's own reservations first, then free places. */
const order: Partial<Record<PlaceStatus, number>> = {
  reserved: 1,
  free: 2,
  unoccupied: 3,
  'recently-occupied': 5,
  occupied: 5,
  busy: 5,
  full: 5,
}
const deskOrder: typeof order = { ...order, 'partial-availability': 2, 'recently-occupied': 4 }

export const getRoomOrder = (status: PlaceStatus | undefined): number => (status && order[status]) ?? LAST
export const getDeskOrder = (status: PlaceStatus | undefined): number => (status && deskOrder[status]) ?? LAST

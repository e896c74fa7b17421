import type { Day, Id } from '../../base/records/common'
import { addDays } from '../../base/time/days'
import { naturalCompare } from '../../base/utils/string-utils'
import type { ZoneSchedule } from './bookable-zones-api'

/** How many visitors one user may bring to one zone on one day. */
const MAX_VISITORS = 10

/** A bookable zone on one day. */
export interface Spot {
  spotId: Id
  spotName: string
  capacity: number
  remainingAvailability: number
}

/** A zone in which the user holds reservations on one day. */
export interface UserZoneBooking extends Spot {
  reservations: ZoneSchedule['bookings'][Day][Id]['reservations']
}

export interface SpotReservation extends Spot {
  reservationId: Id
  /** Empty on the user's own reservation. */
  visitor: string
}

export const bySpotName = (a: Spot, b: Spot) => naturalCompare(a.spotName, b.spotName)

function toSpot({ bookings }: ZoneSchedule, zone: ZoneSchedule['bookable_zones'][number], day: Day): Spot {
  const remaining = bookings[day]?.[zone.obfuscated_id]?.remaining_availability ?? NaN
  return {
    spotId: zone.obfuscated_id,
    spotName: zone.visname,
    capacity: zone.capacity,
    remainingAvailability: Number.isNaN(remaining) ? zone.capacity : remaining,
  }
}

/** The zones in which the user holds reservations on this day. */
export function getUserZones(schedule: ZoneSchedule, day: Day): UserZoneBooking[] {
  return Object.entries(schedule.bookings[day] ?? {}).flatMap(([zoneId, { booked_by_current_user, reservations }]) => {
    const zone = schedule.bookable_zones.find(({ obfuscated_id }) => obfuscated_id === zoneId)
    return zone && booked_by_current_user ? [{ ...toSpot(schedule, zone, day), reservations }] : []
  })
}

function isSoldOut({ bookable_zones: zones, bookings }: ZoneSchedule, day: Day): boolean {
  const entries = Object.values(bookings[day] ?? {})
  const isOpen = entries.some(entry => entry.booked_by_current_user || !(entry.remaining_availability <= 0))
  return day in bookings && entries.length === zones.length && !isOpen
}

/** The floors, the sold-out days and the user's bookings in the booking period that begins with `today`. */
export function summarizeSchedule(schedule: ZoneSchedule, today: Day) {
  const zones = schedule.bookable_zones
  const advanceBookingPeriod = Math.max(1, ...zones.map(zone => zone.advance_booking_period || 0))
  const end = addDays(today, advanceBookingPeriod)
  const days = Object.keys(schedule.bookings).filter(day => day >= today && day < end)
  const userDays = days.map(day => [day, getUserZones(schedule, day)] as const).filter(([, held]) => held.length)
  return {
    advanceBookingPeriod,
    floors: [...new Set(zones.map(zone => zone.floor_filter).filter(Boolean))],
    /** The days on which every zone is full and the user holds no reservation. */
    disabled: days.filter(day => isSoldOut(schedule, day)),
    userBookings: Object.fromEntries(userDays),
  }
}

/** The zones whose booking period includes `day`, sorted by name. An empty `floor` means all floors. */
export function getSpotsOfDay(schedule: ZoneSchedule, today: Day, day: Day, floor = ''): Spot[] {
  return schedule.bookable_zones
    .filter(zone => !floor || zone.floor_filter === floor)
    .filter(zone => day >= today && day < addDays(today, zone.advance_booking_period || 0))
    .map(zone => toSpot(schedule, zone, day))
    .sort(bySpotName)
}

/** Finds the first reservation for `visitor`, or the user's own if `visitor` is empty. */
export function findReservation(zones: readonly UserZoneBooking[], visitor: string): SpotReservation | null {
  for (const { reservations, ...spot } of zones) {
    const found = reservations.find(reservation => reservation.visitor === visitor)
    if (found) return { ...spot, reservationId: found.reservation_id, visitor }
  }
  return null
}

/** Whether the user can still reserve for themselves in this zone on this day, and for how many more visitors. */
export function getBookingDetails({ bookings }: ZoneSchedule, spotId: Id, day: Day) {
  const reservations = bookings[day]?.[spotId]?.reservations ?? []
  const visitors = reservations.filter(({ visitor }) => visitor).length
  return { isBookableByUser: visitors === reservations.length, visitorsLeft: Math.max(0, MAX_VISITORS - visitors) }
}

/*
 * Chooses the text, icon and style that describe a room or desk. `vacancyMessage` settles the case
 * without any data and then hands over to the rules for rooms or for desks. Rooms are judged by
 * booking status first, with the sensor refining it; for desks the sensor can outweigh a booking.
 * The order of the checks therefore decides which message wins.
 */
import type { Occupancy } from '../../base/records/bookings'
import type { Ms } from '../../base/records/common'
import type { AvailabilityStatus } from './availability'
import { getMidnightAfter } from './bookable-hours'
import type { CalendarBooking } from './calendar'
import type { PlaceStatus } from './place-status'
import { texts } from './texts'

/** The one-line description of a room's or desk's state. */
export interface VacancyMessage {
  /** Untranslated. May contain the placeholder {time}. */
  text: string
  class: string
  icon: Exclude<PlaceStatus, 'full'> | 'no data'
  /** When the room stops being booked. */
  time?: Ms | undefined
  recentlyOccupied?: true
  isOutsideBookingHours?: true
}

/** A `RoomAvailability` or a `DeskAvailability`. */
export interface VacancyAvailability {
  status?: AvailabilityStatus
  /** Sorted by start. */
  events?: readonly CalendarBooking[]
  nextEvent?: CalendarBooking | undefined
}

/**
 * The class follows the icon unless a modifier is given.
 */
const message = (text: string, icon: VacancyMessage['icon'], modifier: string = icon): VacancyMessage => ({
  text,
  icon,
  class: `location-availability--${modifier}`,
})
/**
 * One object shared by all callers, so it must not be changed.
 */
const partial = message(texts.partial, 'partial-availability', 'partial')

const isInUse = (occupancy: Occupancy) => occupancy === 'occupied' || occupancy === 'recently-occupied'

/** The end of the uninterrupted run of bookings that begins with the next one. It takes in no bookings of later days. */
function getBookedUntil({ status, events = [], nextEvent }: VacancyAvailability, timeZone: string): Ms | undefined {
  if (!nextEvent) return undefined
  // The millisecond less keeps a booking that ends exactly at midnight on the day it belongs to.
  const midnight = getMidnightAfter(nextEvent.end - 1, timeZone)
  // One pass is enough because events are sorted by start. Bookings 10–11, 11–12 and 12:30–13 give
  // 12, since the last starts after the run has ended. For "reserved", only the user's own
  // bookings extend the run.
  return events
    .filter(event => event.start < midnight && (status !== 'reserved' || event.reservedByCurrentUser))
    .reduce((until, { start, end }) => (start <= until && end > until ? end : until), nextEvent.end)
}

function getRoomMessage(availability: VacancyAvailability, occupancy: Occupancy, timeZone: string): VacancyMessage {
  const { status } = availability
  switch (status) {
    case 'free':
      return isInUse(occupancy)
        ? message(texts.roomInUseButBookable, 'free', 'occupied')
        : message(texts.availableNow, 'free')
    case 'partial-availability':
      return partial
    case 'reserved':
      return { ...message(texts.roomReservedUntil, 'reserved'), time: getBookedUntil(availability, timeZone) }
    case 'busy':
    case 'full':
      // Comes before the check for "full", so an empty room reads as unused in both cases.
      if (occupancy === 'unoccupied') return message(texts.roomBookedButEmpty, 'busy')
      if (status === 'full') return message(texts.roomFull, 'busy')
      return { ...message(texts.roomBookedUntil, 'busy'), time: getBookedUntil(availability, timeZone) }
    default:
      // The sensor speaks only if there is no status; the status "unknown" stays unknown whatever
      // it reports.
      if (!status && isInUse(occupancy)) return message(texts.roomInUse, 'occupied')
      if (!status && occupancy === 'unoccupied') return message(texts.roomEmpty, 'unoccupied')
      return message(texts.unknown, 'unknown')
  }
}

function getDeskMessage({ status }: VacancyAvailability, occupancy: Occupancy, isClosed: boolean): VacancyMessage {
  const isEmpty = occupancy === 'unoccupied'
  const isBooked = status === 'busy' || status === 'full'

  if (status === 'partial-availability') return partial
  // Outside booking hours this outranks even the user's reservation, unless the sensor sees the
  // desk in use. A desk without a status skips it.
  if (status && isClosed && !isInUse(occupancy))
    return { ...message(texts.firstComeFirstServed, 'free'), isOutsideBookingHours: true }
  if (status === 'reserved') return message(texts.deskReserved, 'reserved')
  // Precedes the booked case, so a booked desk that was just left reads as recently used.
  if (occupancy === 'recently-occupied')
    return { ...message(texts.deskRecentlyInUse, 'recently-occupied'), recentlyOccupied: true }
  // Without a sensor, a booked desk is taken to be in use.
  if (isBooked) return message(isEmpty ? texts.deskBookedButEmpty : texts.deskInUse, 'busy')
  if (occupancy === 'occupied') return message(texts.deskInUse, 'occupied')
  if (status === 'free') return message(isEmpty ? texts.deskEmptyAndBookable : texts.deskBookable, 'free')
  // Reached only with an unknown or missing status and no sign of use.
  return isEmpty ? message(texts.deskEmpty, 'unoccupied') : message(texts.unknown, 'no data', 'unknown')
}

/** Combines a place's booking status with its occupancy sensor. Null if the place has neither. */
export function vacancyMessage(
  type: 'room' | 'desk',
  availability: VacancyAvailability | null | undefined,
  occupancy: Occupancy | null | undefined,
  { timeZone, isOutsideBookingHours = false }: { timeZone: string; isOutsideBookingHours?: boolean },
): VacancyMessage | null {
  const sensor = occupancy ?? 'disabled'
  // A sensor alone or a status alone is enough for a message.
  if (!availability?.status && sensor === 'disabled') return null
  return type === 'room'
    ? getRoomMessage(availability ?? {}, sensor, timeZone)
    : getDeskMessage(availability ?? {}, sensor, isOutsideBookingHours)
}

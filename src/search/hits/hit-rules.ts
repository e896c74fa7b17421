import type { Occupancy } from '../../base/records/bookings'
import type { Ms } from '../../base/records/common'
import type { SearchHit } from '../../base/records/search'
import type { ScreenName } from '../../base/screens'
import type { AvailabilityStatus } from '../../data/availability/availability'
import { getMidnightAfter } from '../../data/availability/bookable-hours'
import { Calendar, type CalendarBooking } from '../../data/availability/calendar'
import type { PlaceStatus } from '../../data/availability/place-status'

export type ActionState = 'loading' | 'book' | 'see' | 'none'

interface BookableRoom {
  isBookable: boolean
  events: readonly CalendarBooking[]
  maxDurationTime?: number | null | undefined
  leadTime?: number | null | undefined
}

/** Whether the room can be booked between `from` and the end of that building day. */
export function hasBookableTime(room: BookableRoom, from: Ms, now: Ms, timeZone: string): boolean {
  const { isBookable, events, maxDurationTime, leadTime } = room
  const start = Math.max(from, now)
  const limits = { now, cutoff: getMidnightAfter(start, timeZone), maxDurationTime, leadTime }
  return isBookable && new Calendar(events, limits).hasBookableTime(start)
}

export function getRoomAction(canBook: boolean, status: PlaceStatus | undefined): ActionState {
  if (canBook) return 'book'
  return status === 'reserved' || status === 'unoccupied' ? 'see' : 'none'
}

export interface DeskFacts {
  isBookable: boolean
  /** The building takes desk bookings for today only. */
  isTodayOnly: boolean
  isOutsideBookingHours: boolean
  /** Undefined for a desk without bookings data. */
  status: AvailabilityStatus | undefined
  occupancy: Occupancy | undefined
}

export function getDeskAction(desk: DeskFacts): ActionState {
  const { isBookable, status, occupancy } = desk
  if (isBookable && !desk.isTodayOnly) return 'book'
  if (desk.isOutsideBookingHours) return 'none'
  const isOccupied = occupancy === 'occupied' || occupancy === 'recently-occupied'
  const hasFreeTime = status === 'partial-availability' || status === 'reserved' || (status === 'free' && !isOccupied)
  if (isBookable && hasFreeTime) return 'book'
  return status && !isOccupied ? 'none' : 'see'
}

/**
 * The page to show after a zone is picked. Rooms open the map; other zones keep the current page, unless it is the
 * temperature or lighting page and the zone has another type.
 */
export function getPageForZone(type: SearchHit['documentType'] | undefined, page: ScreenName): ScreenName {
  if (type === 'RoomLocation') return 'app.location'
  if (page === 'app.temperature' && type !== 'AirLocation')
    return type === 'LightLocation' ? 'app.lighting' : 'app.location'
  if (page === 'app.lighting' && type !== 'LightLocation')
    return type === 'AirLocation' ? 'app.temperature' : 'app.location'
  return page
}

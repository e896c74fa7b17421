import type { Occupancy } from '../../base/records/bookings'
import type { Day, Ms } from '../../base/records/common'
import type { SearchHit } from '../../base/records/search'
import type { ScreenName } from '../../base/screens'
import { getWeekday } from '../../base/time/days'
import { sinceMidnight, type TimeRange } from '../../base/time/time-utils'
import { DAY } from '../../base/time/time-zone'
import { atTimeOfDay, getDaysOf } from '../../base/time/zoned-time'
import type { AvailabilityStatus } from '../../data/availability/availability'
import { Calendar, type CalendarBooking } from '../../data/availability/calendar'
import type { PlaceStatus } from '../../data/availability/place-status'
import type { RoomRules } from '../../data/place/other-buildings-store'

export type ActionState = 'loading' | 'book' | 'see' | 'none'

interface BookableRoom {
  isBookable: boolean
  events: readonly CalendarBooking[]
  maxDurationTime?: number | null | undefined
  leadTime?: number | null | undefined
}

/**
 * Whether the room has a free quarter hour while the building is open, on any working day of `chosen` or else today.
 * Without chosen hours, all hours until midnight count if later days can be booked too, because the booking page offers
 * those.
 */
export function hasBookableTime(room: BookableRoom, chosen: TimeRange | undefined, now: Ms, rules: RoomRules): boolean {
  const { isBookable, events, maxDurationTime, leadTime } = room
  const { tz, roomAdvanceBookingPeriod } = rules
  const isOneDay = chosen !== undefined || roomAdvanceBookingPeriod === 1
  const hours = isOneDay ? rules : { dayStart: '', dayEnd: '' }
  const hasTimeOn = (day: Day) => {
    if (isOneDay && rules.nonWorkingDays.includes(getWeekday(day))) return false
    const at = (time: Ms) => atTimeOfDay(day, time, tz)
    const [opening, closing] = [at(sinceMidnight(hours.dayStart, 0)), at(sinceMidnight(hours.dayEnd, DAY))]
    const calendar = new Calendar(events, { now, cutoff: closing, maxDurationTime, leadTime })
    return calendar.hasBookableTime(Math.max(now, opening))
  }
  return isBookable && getDaysOf(chosen ?? { start: now, end: now }, tz).some(hasTimeOn)
}

export function getRoomAction(canBook: boolean, status: PlaceStatus | undefined): ActionState {
  if (canBook) return 'book'
  return status === 'reserved' || status === 'unoccupied' ? 'see' : 'none'
}

export interface DeskFacts {
  isBookable: boolean
  /** The booking form has a day to choose. */
  hasDay: boolean
  /** The building takes desk bookings for today only. */
  isTodayOnly: boolean
  isOutsideBookingHours: boolean
  /** Undefined for a desk without bookings data. */
  status: AvailabilityStatus | undefined
  occupancy: Occupancy | undefined
}

export function getDeskAction(desk: DeskFacts): ActionState {
  const { status, occupancy } = desk
  const isBookable = desk.isBookable && desk.hasDay
  if (isBookable && !desk.isTodayOnly) return 'book'
  if (desk.isOutsideBookingHours) return 'none'
  const isOccupied = occupancy === 'occupied' || occupancy === 'recently-occupied'
  const hasFreeTime = status === 'partial-availability' || status === 'reserved' || (status === 'free' && !isOccupied)
  if (isBookable && hasFreeTime) return 'book'
  return status && !isOccupied ? 'none' : 'see'
}

/**
 * The page to show after a zone is picked. Rooms open the map; other zones keep the current page, unless it only waits for
 * a scanned code's place, or is the temperature or lighting page and the zone has another type.
 */
export function getPageForZone(type: SearchHit['documentType'] | undefined, page: ScreenName): ScreenName {
  if (type === 'RoomLocation' || page === 'app.qrDeepLink') return 'app.location'
  if (page === 'app.temperature' && type !== 'AirLocation')
    return type === 'LightLocation' ? 'app.lighting' : 'app.location'
  if (page === 'app.lighting' && type !== 'LightLocation')
    return type === 'AirLocation' ? 'app.temperature' : 'app.location'
  return page
}

/*
 * Turns the relative time of an account's initial booking, such as the next full hour, into a
 * start and end that fit the building's opening hours. The search moves forward day by day, so a
 * server started at night or on a day off still gets a booking in working hours.
 */
import type { Id, Ms } from '../../src/base/records/common'
import type { LocationBuilding } from '../../src/base/records/places'
import type { FirstBooking } from '../seed/accounts'
import { isWorkingDay } from '../seed/buildings'
import { addDays, dayAt, HOUR, MINUTE, momentAt, weekdayOf } from '../seed/days'
import { desks, rooms } from '../seed/desks'
import type { Booking } from './usual-bookings'

const QUARTER = 15 * MINUTE

/** The current or next opening period of the building, starting no earlier than `time`. */
function openHours({ id, tz = '', deskReservationStart, deskReservationEnd }: LocationBuilding, time: Ms) {
  // Days off and days already closed at `time` are skipped. The loop has no other exit, so the
  // building needs at least one working day with opening hours.
  for (let day = dayAt(tz, time); ; day = addDays(day, 1)) {
    const [opens, closes] = [momentAt(tz, day, deskReservationStart), momentAt(tz, day, deskReservationEnd)]
    if (isWorkingDay(id, weekdayOf(day)) && time < closes) return { start: Math.max(time, opens), end: closes }
  }
}

function hoursOf(when: FirstBooking['when'], building: LocationBuilding, now: Ms) {
  if (when === 'next full hour') {
    // At 10:20 this gives 11:00 to 11:30, and at exactly 10:00 it also gives 11:00. Before opening
    // time, the start moves to the opening.
    const { start } = openHours(building, now - (now % HOUR) + HOUR)
    return { start, end: start + HOUR / 2 }
  }
  // At 10:20 this runs from 10:15 until closing.
  const today = openHours(building, now - (now % QUARTER))
  // Searching from the closing time fails `time < closes` for that day, so the next working day is
  // found.
  return when === 'this quarter hour' ? today : openHours(building, today.end)
}

/** Resolves an account's initial booking to concrete times, relative to the server's start time. */
export function toFirstBooking(madeBy: Id, first: FirstBooking, now: Ms): Booking {
  const { id, placeId, when, personId = madeBy } = first
  const { building } = (desks.get(placeId) ?? rooms.get(placeId))!
  const meeting = { title: '', description: '', meetingLink: null, isOnline: false, attendees: [], ...first.meeting }
  return {
    id,
    placeId,
    ...hoursOf(when, building, now),
    personId,
    madeBy,
    ...(rooms.has(placeId) ? { meeting } : {}),
  }
}

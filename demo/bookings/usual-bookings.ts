import type { RoomEvent } from '../../src/base/records/bookings'
import type { Id, Ms } from '../../src/base/records/common'
import { isWorkingDay } from '../seed/buildings'
import { HOUR } from '../seed/days'
import { desksOf, roomsOf, type Room } from '../seed/desks'
import { staffOf, type Person } from '../seed/people'
import type { BuildingDay } from './building-days'

export interface Booking {
  id: Id
  /** A desk or a room. */
  placeId: Id
  start: Ms
  end: Ms
  /** The person the booking is for. */
  personId: Id
  madeBy: Id
  /** Rooms only. */
  meeting?: Meeting
}

export type Meeting = Pick<RoomEvent, 'title' | 'description' | 'meetingLink' | 'isOnline' | 'attendees'>

type Hours = [from: number, to: number]
const hourly = (from: number, to: number, length = 1): Hours[] =>
  Array.from({ length: to - from }, (_, i) => [from + i, from + i + length])

/** Daily schedules that each room cycles through: empty, ordinary, full, double-booked, and full except at noon. */
const ROOM_DAYS: readonly Hours[][] = [
  [],
  [
    [9, 10],
    [10.5, 11.5],
    [14, 15],
  ],
  hourly(8, 19),
  [
    [10, 14],
    [11, 12],
    [15, 16],
  ],
  [
    [9, 12],
    [12.25, 17],
  ],
]
/** The first room of each floor is booked for the first half of every hour, so a meeting is always about to start. */
const OAK_DAY = hourly(8, 19, 0.5)
const LAST_MINUTE = 24 - 1 / 60
const isAlwaysOpen = ({ shortname }: Room['building']) => shortname === 'hq' || shortname === 'tower'
/** In a building that never closes, these schedules replace those of the first rooms, by room number. */
const AROUND_THE_CLOCK: Record<number, Hours[]> = { 1: hourly(0, 24, 0.5), 4: [[0, LAST_MINUTE]] }
/** The hours of the desk bookings in such a building. Most last all day; the shifts leave desks partly available. */
const SHIFTS: Record<number, Hours> = { 3: [0, 8], 7: [8, 13], 8: [13, 18], 9: [18, 23] }
const TITLES = ['Planning', 'Review', 'Interview', 'Workshop', 'One on one', 'Team lunch']

/** Generates a staff member's desk booking for a day, or null if there is none. Two people never get the same desk. */
export function usualDesk(person: Person, day: BuildingDay, seed: number): Booking | null {
  const { id, floorId = '', weeklyPreference } = person
  const k = staffOf(floorId).indexOf(person)
  // Where the building is open, Saturday repeats Monday and Sunday repeats Tuesday.
  if (k < 0 || !weeklyPreference.includes(day.weekday % 5)) return null
  const desks = desksOf(floorId)
  const { building } = desks[0]!
  if (!isWorkingDay(building.id, day.weekday)) return null
  const turn = day.number + seed
  const [from, to] = isAlwaysOpen(building) ? (SHIFTS[k % 10] ?? [0, LAST_MINUTE]) : [9, k % 2 ? 17 : 13]
  return {
    id: `r-${id.slice(2)}-${day.number}`,
    placeId: desks[isAlwaysOpen(building) ? (4 * k + turn) % 240 : (3 * k + turn) % desks.length]!.id,
    start: day.midnight + from * HOUR,
    end: day.midnight + Math.round(to * HOUR),
    personId: id,
    madeBy: id,
  }
}

function usualMeetings({ id, number, building, floor, calendarKind }: Room, day: BuildingDay, seed: number): Booking[] {
  const turn = number + day.number + seed
  const usual = number === 1 ? OAK_DAY : ROOM_DAYS[turn % ROOM_DAYS.length]!
  const hours = isAlwaysOpen(building) ? (AROUND_THE_CLOCK[number] ?? usual) : usual
  // The Pavilion has no staff, so its meetings use people from Birch House.
  const staff = staffOf(building.shortname === 'pav' ? 'fhq1' : floor.id)
  return hours.map(([from, to], i) => {
    const host = staff[(7 * turn + 5 * i) % staff.length]!
    const guest = staff[(7 * turn + 5 * i + 1) % staff.length]!
    return {
      id: `r-${id}-${day.number}-${from * 60}`,
      placeId: id,
      start: day.midnight + from * HOUR,
      end: day.midnight + Math.round(to * HOUR),
      personId: host.id,
      madeBy: host.id,
      meeting: {
        title: TITLES[(turn + i) % TITLES.length]!,
        description: '',
        meetingLink: null,
        isOnline: calendarKind === 'OFFICE_365' && from % 2 === 0,
        attendees: [host.email, guest.email],
      },
    }
  })
}

/** Generates the room bookings of a floor for a day. */
export const usualRooms = (floorId: Id, day: BuildingDay, seed: number): Booking[] =>
  roomsOf(floorId)
    .filter(({ hasCalendarFeed, building }) => hasCalendarFeed && isWorkingDay(building.id, day.weekday))
    .flatMap(room => usualMeetings(room, day, seed))

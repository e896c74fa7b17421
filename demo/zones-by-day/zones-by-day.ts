/*
 * Serves a list of bookable zones with their free places for a week, and lets users reserve and
 * cancel places. The zones are fixed, while the reservations live in the demo world. Both the list
 * and the reserve route work out availability with stateOf, which adds a seeded number of taken
 * places to the real reservations. A reservation made or cancelled therefore shows in the next
 * list.
 */
import type { FastifyInstance } from 'fastify'
import type { ZoneList } from '../../src/base/records/bookings'
import type { Day, Id } from '../../src/base/records/common'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { findBuilding } from '../places/buildings'
import { seededRandom } from '../seed/seeded-random'
import { addDays, dayAt, momentAt } from '../seed/days'
import type { World } from '../world'

/** A place that a user has reserved for themselves or for a visitor. */
interface Taken {
  id: Id
  zoneId: Id
  day: Day
  userId: Id
  /** First name, last name and e-mail with "|" between them. */
  visitor?: string
}

type Zone = ZoneList['bookable_zones'][number]

/**
 * stateOf fills this zone on one day, so that a full zone can be tried.
 */
const FULL_TOMORROW = 'bz-2'
const zonesByBuilding: Record<Id, Zone[]> = {
  'b-hq': [
    { obfuscated_id: 'bz-1', visname: 'Bay A', capacity: 12, floor_filter: '2', advance_booking_period: 7 },
    { obfuscated_id: FULL_TOMORROW, visname: 'Bay B', capacity: 1, floor_filter: '5', advance_booking_period: 7 },
    { obfuscated_id: 'bz-3', visname: 'Roof', capacity: 30, advance_booking_period: 3 },
  ],
  'b-bay': [{ obfuscated_id: 'bz-4', visname: 'Bayview Lounge', capacity: 16, advance_booking_period: 1 }],
}

function findZone(zoneId: Id) {
  for (const [buildingId, zones] of Object.entries(zonesByBuilding)) {
    const zone = zones.find(({ obfuscated_id }) => obfuscated_id === zoneId)
    if (zone) return { buildingId, zone }
  }
  return throwHttpError(404, 'no such zone')
}

/**
 * The starting state of a world: no reservations, and a count from which ids are made.
 */
const createTaken = () => ({ list: [] as Taken[], count: 0 })

/** Routes for bookable zones, in which users reserve a place for a day without choosing a seat. */
export function zonesByDay(app: FastifyInstance, world: World) {
  const taken = () => world.of(createTaken)

  /** The number of free places in a zone on a day, and the user's own reservations there. */
  function stateOf({ obfuscated_id: id, capacity }: Zone, day: Day, userId: Id) {
    // Tomorrow is counted from the start of the world, not from its clock, so the full day stays
    // the same when the clock moves on.
    const isFull = id === FULL_TOMORROW && day === addDays(dayAt('Europe/Berlin', world.startedAt), 1)
    // The places taken by others. A random value of 0.5 gives floor(0.5 * 12 * 0.8) = 4 for Bay A.
    // The 1 for a full zone matches its capacity of 1; change both together.
    const usual = isFull ? 1 : Math.floor(seededRandom(id, day, world.seed) * capacity * 0.8)
    const here = taken().list.filter(place => place.zoneId === id && place.day === day)
    return { left: capacity - usual - here.length, own: here.filter(place => place.userId === userId) }
  }

  app.get<{ Params: { buildingId: Id } }>(
    '/bookable_zones/list/:buildingId',
    ({ session: { user }, params }): ZoneList => {
      const { id, tz } = findBuilding(world, user, params.buildingId)
      const zones = zonesByBuilding[id]
      if (!zones) return { bookable_zones: [], bookings: {} }
      const today = dayAt(tz, world.clock.now())
      // Lists seven days from today in the building's time zone, whatever the zone's
      // advance_booking_period. The reserve route applies that period.
      const days = Array.from({ length: 7 }, (_, i) => addDays(today, i))
      const entries = (day: Day) =>
        zones.flatMap(zone => {
          const { left, own } = stateOf(zone, day, user.id)
          // A zone without any taken place is left out of the day, so a missing entry means that
          // its whole capacity is free.
          if (left === zone.capacity) return []
          const reservations = own.map(({ id, visitor }) => ({ reservation_id: id, ...(visitor ? { visitor } : {}) }))
          const state = { booked_by_current_user: own.length > 0, remaining_availability: left, reservations }
          return [[zone.obfuscated_id, state] as const]
        })
      return {
        bookable_zones: zones,
        bookings: Object.fromEntries(days.map(day => [day, Object.fromEntries(entries(day))])),
      }
    },
  )

  app.post<{ Params: { zoneId: Id } }>(
    '/bookable_zones/reserve/:zoneId',
    ({ session: { user }, params: { zoneId }, body }) => {
      const { buildingId, zone } = findZone(zoneId)
      const { tz, deskReservationStart, deskReservationEnd } = findBuilding(world, user, buildingId)
      const { date, visitor } = fieldsOf(body) as { date?: Day; visitor?: string }
      const today = dayAt(tz, world.clock.now())
      // Today counts as the first day: a period of 3 on the 21st allows the 21st, 22nd and 23rd.
      const days = Array.from({ length: zone.advance_booking_period }, (_, i) => addDays(today, i))
      // Finding the date among the allowed days also turns down a missing or malformed date.
      const day = days.find(day => day === date) ?? throwHttpError(400, 'not a day that can be booked')
      const { left, own } = stateOf(zone, day, user.id)
      if (left === 0) throwHttpError(409, 'full')
      // A user can hold one place for themselves, where both values are undefined, and one per
      // visitor text in the same zone and day.
      if (own.some(place => place.visitor === visitor)) throwHttpError(409, 'has a place already')
      // The count goes up and is not lowered by a cancellation, so an id is not used twice in a
      // world.
      taken().list.push({ id: `r-z${++taken().count}`, zoneId, day, userId: user.id, ...(visitor ? { visitor } : {}) })
      return {
        start_time: new Date(momentAt(tz, day, deskReservationStart)).toISOString(),
        end_time: new Date(momentAt(tz, day, deskReservationEnd)).toISOString(),
      }
    },
  )

  app.post('/bookable_zones/cancel', ({ session: { user }, body }) => {
    const { list } = taken()
    // The owner is part of the search, so the reply does not tell a stranger whether the
    // reservation exists.
    const index = list.findIndex(({ id, userId }) => id === fieldsOf(body).reservation_id && userId === user.id)
    if (index < 0) throwHttpError(404, 'no such reservation')
    list.splice(index, 1)
    return {}
  })
}

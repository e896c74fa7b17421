import type { Ms } from '../../src/base/records/common'
import type { IndexRecord } from '../../src/base/records/search'
import type { LocationBuilding } from '../../src/base/records/places'
import { createBookings } from '../bookings/bookings'
import { daysBetween } from '../bookings/building-days'
import { groupByPlace } from '../bookings/calendar-events'
import { sites } from '../seed/buildings'
import { DAY, HOUR, MINUTE } from '../seed/days'
import { desksOf, roomsOf } from '../seed/desks'
import { seedNeighborhoods, type SeedNeighborhood } from '../seed/neighborhoods'
import type { World } from '../world'
import type { Filter } from './filters'
import { cachedForAMinute } from './cache'
import { objectIdOf } from './places'

const QUARTER = 15 * MINUTE
/** Buildings open and close on the hour. */
const hours = (time: string): Ms => Number(time.split(':')[0]) * HOUR

type Kind = 'Desk' | 'Room'

/** The hours in which places of a kind can be had, on the working days that can be booked by now. */
function openings(world: World, building: LocationBuilding, kind: Kind): { start: Ms; end: Ms }[] {
  const { record } = sites.find(site => site.record.id === building.id)!
  const [opens, closes, ahead] =
    kind === 'Desk'
      ? [record.deskReservationStart, record.deskReservationEnd, record.deskAdvanceBookingPeriod]
      : [record.dayStart, record.dayEnd, record.roomAdvanceBookingPeriod]
  const now = world.clock.now()
  return daysBetween(record.tz, now, now + ahead * DAY)
    .filter(({ weekday }) => !record.nonWorkingDays.includes(weekday + 1))
    .map(({ midnight }) => ({ start: midnight + hours(opens), end: midnight + hours(closes) }))
}

function freeOn(world: World, { floor, building }: SeedNeighborhood, kind: Kind): IndexRecord[] {
  const days = openings(world, building, kind)
  const [from, to] = [days[0]?.start ?? 0, days.at(-1)?.end ?? 0]
  const bookings = world.of(createBookings)
  const booked = groupByPlace(
    kind === 'Desk' ? bookings.ofDesks(floor.id, from, to) : bookings.ofRooms(floor.id, from, to),
  )

  const free: IndexRecord[] = []
  for (const { id, neighborhoodId, isBookable } of kind === 'Desk' ? desksOf(floor.id) : roomsOf(floor.id))
    for (const { start, end } of isBookable ? days : []) {
      const taken = (booked.get(id) ?? []).filter(booking => booking.start < end && booking.end > start)
      let next = start
      for (const booking of [...taken, { start: end, end }]) {
        if (booking.start - next >= QUARTER)
          free.push({
            objectID: `av-${id}-${free.length}`,
            parentID: objectIdOf(id),
            isParent: 0,
            searchGroup: `${kind}Availability`,
            building: building.id,
            floor: floor.id,
            neighborhood: neighborhoodId,
            availabilityRangeStart: next / 1000,
            availabilityRangeEnd: (booking.start - QUARTER) / 1000,
          })
        next = Math.max(next, booking.end)
      }
    }
  return free
}

const keptFloors = cachedForAMinute(() => new Map<string, IndexRecord[]>())

/**
 * A record for each stretch of a day in which a desk or room is free, as far ahead as it can be booked. There are very
 * many, so only those floors are looked at where the filter would take a stretch without end.
 */
export function availabilityRecords(world: World, kind: Kind, fits: Filter): IndexRecord[] {
  const kept = keptFloors(world)
  const endless = ({ floor, building, neighborhood }: SeedNeighborhood) => ({
    isParent: 0,
    searchGroup: `${kind}Availability`,
    building: building.id,
    floor: floor.id,
    neighborhood: neighborhood.id,
    availabilityRangeStart: -Infinity,
    availabilityRangeEnd: Infinity,
  })
  const floors = new Map(
    [...seedNeighborhoods.values()].filter(quarter => fits(endless(quarter))).map(quarter => [quarter.floor, quarter]),
  )
  return [...floors.values()].flatMap(quarter => {
    const key = `${kind} ${quarter.floor.id}`
    const records = kept.get(key) ?? freeOn(world, quarter, kind)
    kept.set(key, records)
    return records
  })
}

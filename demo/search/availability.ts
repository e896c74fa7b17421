/*
 * Turns opening hours and bookings into index records, one for each stretch of time in which a
 * desk or room is still free. `availabilityRecords` first tries the caller's filter on an
 * unbounded range for each neighborhood to choose floors. For each chosen floor, `freeOn` then
 * reads the openings and the bookings and cuts the bookings out of every day. The results are kept
 * by kind and floor in a cache that belongs to the world. The filter only selects floors here, so
 * a caller must apply it again to the returned records.
 */
import type { Ms } from '../../src/base/records/common'
import type { IndexRecord } from '../../src/base/records/search'
import type { LocationBuilding } from '../../src/base/records/places'
import { createBookings } from '../bookings/bookings'
import { daysBetween } from '../bookings/building-days'
import { groupByPlace } from '../bookings/calendar-events'
import { sites } from '../seed/buildings'
import { DAY, MINUTE } from '../seed/days'
import { desksOf, roomsOf, type Desk, type Room } from '../seed/desks'
import { seedNeighborhoods, type SeedNeighborhood } from '../seed/neighborhoods'
import type { World } from '../world'
import type { Filter } from './filters'
import { cachedForAMinute } from './cache'
import { campusOf, objectIdOf, toSwitch } from './places'

const QUARTER = 15 * MINUTE
/**
 * The date is the epoch day, so the parsed value is a plain offset: "07:00" gives 25,200,000.
 */
const sinceMidnight = (time: string): Ms => Date.parse(`1970-01-01T${time}Z`)

type Kind = 'Desk' | 'Room'

/** The desk or room booking hours of each working day in the advance booking period. */
function openings(world: World, building: LocationBuilding, kind: Kind): { start: Ms; end: Ms }[] {
  const { record } = sites.find(site => site.record.id === building.id)!
  const [opens, closes, ahead] =
    kind === 'Desk'
      ? [record.deskReservationStart, record.deskReservationEnd, record.deskAdvanceBookingPeriod]
      : [record.dayStart, record.dayEnd, record.roomAdvanceBookingPeriod]
  const now = world.clock.now()
  return daysBetween(record.tz, now, now + ahead * DAY)
    .filter(({ weekday }) => !record.nonWorkingDays.includes(weekday + 1))
    .map(({ midnight }) => ({ start: midnight + sinceMidnight(opens), end: midnight + sinceMidnight(closes) }))
}

/** The members that all records of a floor share. */
const ofFloor = ({ floor, building }: SeedNeighborhood, kind: Kind) => ({
  isParent: 0 as const,
  searchGroup: `${kind}Availability` as const,
  building: building.id,
  floor: floor.id,
  campusBuilding: campusOf(building),
  directionsEnabled: toSwitch(building.directionsEnabled),
})

function freeOn(world: World, area: SeedNeighborhood, kind: Kind): IndexRecord[] {
  const { floor, building } = area
  const days = openings(world, building, kind)
  // A single query covers the first opening to the last closing. Without a working day both ends
  // are 0, and the loop below creates nothing.
  const [from, to] = [days[0]?.start ?? 0, days.at(-1)?.end ?? 0]
  const bookings = world.of(createBookings)
  const booked = groupByPlace(
    kind === 'Desk' ? bookings.ofDesks(floor.id, from, to) : bookings.ofRooms(floor.id, from, to),
  )

  const free: IndexRecord[] = []
  const places: readonly (Desk | Room)[] = kind === 'Desk' ? desksOf(floor.id) : roomsOf(floor.id)
  for (const { id, neighborhoodId, isBookable, ...place } of places)
    for (const { start, end } of isBookable ? days : []) {
      const taken = (booked.get(id) ?? []).filter(booking => booking.start < end && booking.end > start)
      let next = start
      // The empty booking at closing time makes the loop also emit the gap after the last real
      // booking. Bookings must come in ascending order of start, or a reported gap could span a
      // booking that comes later in the list.
      for (const booking of [...taken, { start: end, end }]) {
        // The range ends at the last moment when a quarter of an hour can still begin. Open from
        // 07:00 to 19:00 with a booking from 09:00 to 11:00, a desk gets 07:00 to 08:45 and 11:00
        // to 18:45.
        if (booking.start - next >= QUARTER)
          free.push({
            objectID: `av-${id}-${free.length}`,
            parentID: objectIdOf(id),
            ...ofFloor(area, kind),
            ...('capacity' in place && { capacity: place.capacity }),
            neighborhood: neighborhoodId,
            availabilityRangeStart: next / 1000,
            availabilityRangeEnd: (booking.start - QUARTER) / 1000,
          })
        // A short booking inside a longer one must not move `next` back.
        next = Math.max(next, booking.end)
      }
    }
  return free
}

const floorCache = cachedForAMinute(() => new Map<string, IndexRecord[]>())

/**
 * Builds one index record for each free time range of each desk or room in the advance booking period. There are very
 * many, so a floor is skipped unless the filter would match an unbounded range on that floor.
 */
export function availabilityRecords(world: World, kind: Kind, fits: Filter): IndexRecord[] {
  const cache = floorCache(world)
  const endless = (area: SeedNeighborhood) => ({
    ...ofFloor(area, kind),
    neighborhood: area.neighborhood.id,
    // A list matches a comparison if any of its values does, so this passes every capacity filter.
    capacity: [0, Infinity],
    availabilityRangeStart: -Infinity,
    availabilityRangeEnd: Infinity,
  })
  // Neighborhoods can share a floor. Keying by floor leaves one area for each, so no range is
  // returned twice. `freeOn` uses only the floor and building of the area, so it does not matter
  // which one stays.
  const floors = new Map(
    [...seedNeighborhoods.values()].filter(area => fits(endless(area))).map(area => [area.floor, area]),
  )
  return [...floors.values()].flatMap(area => {
    const key = `${kind} ${area.floor.id}`
    const records = cache.get(key) ?? freeOn(world, area, kind)
    cache.set(key, records)
    return records
  })
}

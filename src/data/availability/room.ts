/*
 * Turns the live room records of a floor into views that add location, bookings, calendar and
 * availability. A lookup in `Room` fetches records from the rooms store and maps each through
 * `toRoom`. The getters of a view read the time, building, search and reservation stores on
 * access, so results follow those stores while small caches avoid repeated work. `events` is the
 * base: calendar and availability derive from it, and status and sort rank derive from
 * availability and the sensor.
 */
import type { RoomEvent } from '../../base/records/bookings'
import type { Id, Ms, XY } from '../../base/records/common'
import { dataWhenAvailable } from '../../base/promises'
import type { TimeRange } from '../../base/time/time-utils'
import { CurrentFeature } from '../features/current-feature'
import type { Zone } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { nearCenterOnPolygon } from '../buildings/zone-shape'
import { useCurrentBuilding } from '../place/current-building-store'
import { useUserReservationsSubscription } from '../reservations/user-reservations-store'
import { useRooms, type LiveRoom } from '../desks-and-rooms/rooms-store'
import { useTime } from '../time-store'
import { createRequestedHours } from './requested-hours'
import { roomAvailabilityStatus, type RoomAvailability } from './availability'
import { getMidnightAfter, getRoomHours } from './bookable-hours'
import { Calendar } from './calendar'
import { toCalendarEvent } from './calendar-event'
import { getIds, getUpcoming } from './own-bookings'
import { getPlaceStatus, getRoomOrder, type PlaceStatus } from './place-status'
import { memoizeLast, memoizeByObject } from '../../base/utils/memoize'

/**
 * Shared by all rooms, so the hours are worked out once and not for each room.
 */
const hours = createRequestedHours(getRoomHours)

/**
 * The record's fields are copied here once, while the getters run on each read. Spreading a view
 * would freeze its getters at their current values.
 */
function describe(room: LiveRoom) {
  // Returns the same array until the minute or the user's own booking ids change.
  // `getAvailability` relies on that, as a new array would defeat its cache.
  const upcoming = memoizeLast((now: Ms, own: ReadonlySet<Id>) =>
    getUpcoming(room.events, now, own).map(event => toCalendarEvent(event)),
  )
  const getAvailability = memoizeLast(roomAvailabilityStatus)
  const findCentroid = memoizeLast((zone: Zone | undefined) => zone?.shape && nearCenterOnPolygon(zone.shape))
  return {
    ...room,
    get location(): Zone | undefined {
      return useLocationData().find(room.id)
    },
    get centroid(): XY | undefined {
      return findCentroid(this.location)
    },
    /** Bookings that have not ended, sorted by start. Empty if the room has no calendar. */
    get events(): readonly RoomEvent[] {
      return room.hasCalendarFeed
        ? upcoming(useTime().now, getIds(useUserReservationsSubscription().response.room))
        : []
    },
    /** The room's calendar until the end of the building's day. */
    get calendar(): Calendar<RoomEvent> {
      const { now } = useTime()
      const { maxDurationTime, leadTime } = room
      // Midnight in the building's time zone, which may differ from the user's.
      const cutoff = getMidnightAfter(now, useCurrentBuilding().tz)
      return new Calendar(this.events, { now, cutoff, maxDurationTime, leadTime })
    },
    /** For the hours chosen on the map, otherwise for now. Undefined if the room has no calendar. */
    get availability(): RoomAvailability | undefined {
      return room.hasCalendarFeed ? getAvailability(this.events, hours.chosen()) : undefined
    },
    getAvailabilityOfRangeDates(range: TimeRange): RoomAvailability {
      // Bypasses `getAvailability`, so asking for another range does not displace the result
      // cached for the map.
      return roomAvailabilityStatus(this.events, hours.within(range))
    },
    getAvailabilityStatus(): PlaceStatus | undefined {
      // A booking status takes precedence over the sensor, which decides only for rooms without a
      // status.
      return getPlaceStatus(this.availability?.status, room.occupancy)
    },
    /** Sort rank: lower values come first. */
    get availabilityOrder(): number {
      return getRoomOrder(this.getAvailabilityStatus())
    },
  }
}
/**
 * Keyed by the record object, so an unchanged record keeps its view and the caches inside it.
 */
const toRoom = memoizeByObject(describe)

export type Room = ReturnType<typeof describe>

export const Room = {
  find(floorId: Id, roomId: Id): Room | undefined {
    const room = useRooms().find(floorId, roomId)
    return room && toRoom(room)
  },
  onFloor: (floorId: Id): Room[] => useRooms().roomsOnFloor(floorId).map(toRoom),
  bookableRooms: (floorId: Id): Room[] => useRooms().bookableRooms(floorId).map(toRoom),
  vacancyRooms: (floorId: Id): Room[] => useRooms().vacancyRooms(floorId).map(toRoom),
  /** Resolves once the floor's rooms have loaded, or at once if rooms are disabled. Does not subscribe to the floor. */
  awaitUpdatesForFloor: (floorId: Id): Promise<unknown> =>
    dataWhenAvailable(() => !CurrentFeature.get('rooms').hasBuildingAccess() || useRooms().settled(floorId))(),
}

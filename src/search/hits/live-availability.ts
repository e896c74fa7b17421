import { computed, onScopeDispose, watch } from 'vue'
import type { Id } from '../../base/records/common'
import { useService } from '../../base/services'
import type { TimeRange } from '../../base/time/time-utils'
import { roomAvailabilityStatus } from '../../data/availability/availability'
import { getRoomHours } from '../../data/availability/bookable-hours'
import { Desk } from '../../data/availability/desk'
import { getDeskStatusInSearchHours } from '../../data/availability/desk-status'
import { getDeskOrder, getPlaceStatus, getRoomOrder } from '../../data/availability/place-status'
import { Room } from '../../data/availability/room'
import { useDesks } from '../../data/desks-and-rooms/desks-store'
import { acquireFloorDesks, acquireFloorRooms } from '../../data/desks-and-rooms/floor-subscriptions'
import { useRooms } from '../../data/desks-and-rooms/rooms-store'
import { useCurrentFloor } from '../../data/location/current-location-store'
import { useBuildingTime } from '../../data/place/building-time'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useSearch } from '../../data/search/search-store'
import { useTime } from '../../data/time-store'
import type { Hit } from './hit'

/**
 * The room's status in the hours chosen in the search panel, or now. The room's own `availability` is for the hours
 * that the map displays.
 */
export function getRoomStatus(room: Room) {
  const { data, tz } = useCurrentBuilding()
  const { chosenHours } = useSearch()
  const availability = chosenHours
    ? room.getAvailabilityOfRangeDates(chosenHours)
    : roomAvailabilityStatus(room.events, getRoomHours({ ...data, tz }, useTime().now))
  return getPlaceStatus(room.hasCalendarFeed ? availability.status : undefined, room.occupancy)
}

/**
 * Hits on a floor that has not loaded rank right after the free ones. That way they are rendered, which loads their
 * floor, before any hit that is known to be taken.
 */
const NOT_LOADED_ORDER = getDeskOrder('free') + 0.5

/** Whether the availability of the hit's floor has loaded, or will not load. */
export const isAvailabilitySettled = ({ hitType, floor = '' }: Hit): boolean =>
  (hitType === 'desk' ? useDesks() : useRooms()).settled(floor)

/** Sort rank of a room or desk hit: lower values come first. */
export function availabilityOrder({ hitType, floor = '', id }: Hit): number {
  const isDesk = hitType === 'desk'
  if (!(isDesk ? useDesks() : useRooms()).loaded(floor)) return NOT_LOADED_ORDER
  const desk = isDesk ? Desk.find(floor, id) : undefined
  const room = isDesk ? undefined : Room.find(floor, id)
  return desk ? getDeskOrder(getDeskStatusInSearchHours(desk)) : getRoomOrder(room && getRoomStatus(room))
}

/**
 * Returns a getter for the range of a floor's desk subscription. Whole days, so that changing hours needs no request.
 */
function useDeskDays() {
  const router = useService('router')
  const search = useSearch()
  const time = useTime()
  const floor = useCurrentFloor()
  const { getStartOfDay, getEndOfDay } = useBuildingTime()

  function daysOf(...hours: (TimeRange | undefined)[]): TimeRange {
    const times = hours.flatMap(range => (range ? [range.start, range.end - 1] : time.now))
    return { start: getStartOfDay(Math.min(...times)), end: getEndOfDay(Math.max(...times)) }
  }
  const listed = computed(() => daysOf(search.chosenHours))
  // A floor has only one subscription, so it must also cover the day shown on the map behind the panel.
  const listedAndOnMap = computed(() => daysOf(search.chosenHours, search.submittedHours))

  return (floorId: Id) => (floorId === floor.id && router.includes('app.location') ? listedAndOnMap : listed).value
}

/** Subscribes to the rooms and desks on the floors of the rendered hits, until the calling component unmounts. */
export function useLiveFloors(getDrawn: () => readonly Hit[], getAll: () => readonly Hit[]) {
  const getDeskDays = useDeskDays()
  const held = new Map<string, () => void>()

  function getSubscriptions(hits: readonly Hit[]) {
    const floorsOf = (type: Hit['hitType']) => new Set(hits.flatMap(hit => (hit.hitType === type && hit.floor) || []))
    const rooms = (id: Id) => [`rooms ${id}`, () => acquireFloorRooms(id)] as const
    const desks = (id: Id) => {
      const days = getDeskDays(id)
      return [`desks ${id} ${days.start} ${days.end}`, () => acquireFloorDesks(id, days)] as const
    }
    return new Map<string, () => () => void>([...[...floorsOf('room')].map(rooms), ...[...floorsOf('desk')].map(desks)])
  }

  watch(
    // A floor stays subscribed while it has any hit. Unsubscribing would re-rank and re-render its hits in a loop.
    () => ({ wanted: getSubscriptions(getDrawn()), kept: getSubscriptions(getAll()) }),
    ({ wanted, kept }) => {
      for (const [key, acquire] of wanted) if (!held.has(key)) held.set(key, acquire())
      for (const [key, release] of held) {
        if (kept.has(key)) continue
        release()
        held.delete(key)
      }
    },
    { immediate: true },
  )
  onScopeDispose(() => held.forEach(release => release()))
}

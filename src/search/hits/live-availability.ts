import { computed, onScopeDispose, watch } from 'vue'
import type { Id } from '../../base/records/common'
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
import { useBuildingTime } from '../../data/place/building-time'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useSearch } from '../../data/search/search-store'
import { useTime } from '../../data/time-store'
import type { Hit } from './hit'

/** The room's status in the panel's hours, or now. The room's own `availability` follows the map's hours instead. */
export function getRoomStatus(room: Room) {
  const { data, tz } = useCurrentBuilding()
  const { chosenHours } = useSearch()
  const availability = chosenHours
    ? room.getAvailabilityOfRangeDates(chosenHours)
    : roomAvailabilityStatus(room.events, getRoomHours({ ...data, tz }, useTime().now))
  return getPlaceStatus(room.hasCalendarFeed ? availability.status : undefined, room.occupancy)
}

/**
 * Places of a floor that has not loaded rank right after the free ones. They are then drawn, and their floor loaded,
 * before any place that is known to be taken.
 */
const NOT_LOADED_ORDER = getDeskOrder('free') + 0.5

/** Sort rank of a room or desk hit: lower values come first. */
export function availabilityOrder({ hitType, floor = '', id }: Hit): number {
  const isDesk = hitType === 'desk'
  if (!(isDesk ? useDesks() : useRooms()).loaded(floor)) return NOT_LOADED_ORDER
  const desk = isDesk ? Desk.find(floor, id) : undefined
  const room = isDesk ? undefined : Room.find(floor, id)
  return desk ? getDeskOrder(getDeskStatusInSearchHours(desk)) : getRoomOrder(room && getRoomStatus(room))
}

/** Subscribes to the rooms and desks of the floors that the drawn hits lie on, for the life of the caller. */
export function useLiveFloors(getDrawn: () => readonly Hit[], getAll: () => readonly Hit[]) {
  const search = useSearch()
  const time = useTime()
  const { getStartOfDay, getEndOfDay } = useBuildingTime()
  const held = new Map<string, () => void>()

  // Whole days, so that a change of hours needs no new subscription. Today too, since the map may hold another day.
  const firstDay = computed(() => getStartOfDay(search.chosenHours?.start ?? time.now))
  const lastDay = computed(() => getEndOfDay(search.chosenHours?.end ?? time.now))

  function getSubscriptions(hits: readonly Hit[], days: TimeRange) {
    const floorsOf = (type: Hit['hitType']) => new Set(hits.flatMap(hit => (hit.hitType === type && hit.floor) || []))
    const rooms = (id: Id) => [`rooms ${id}`, () => acquireFloorRooms(id)] as const
    const desks = (id: Id) => [`desks ${id} ${days.start} ${days.end}`, () => acquireFloorDesks(id, days)] as const
    return new Map<string, () => () => void>([...[...floorsOf('room')].map(rooms), ...[...floorsOf('desk')].map(desks)])
  }

  watch(
    [getDrawn, getAll, firstDay, lastDay],
    ([drawn, all, start, end]) => {
      for (const [key, acquire] of getSubscriptions(drawn, { start, end })) if (!held.has(key)) held.set(key, acquire())
      // A floor stays while it has any hit. Releasing it would change its hits' rank and draw them again, in a loop.
      const needed = getSubscriptions(all, { start, end })
      for (const [key, release] of held) {
        if (needed.has(key)) continue
        release()
        held.delete(key)
      }
    },
    { immediate: true },
  )
  onScopeDispose(() => held.forEach(release => release()))
}

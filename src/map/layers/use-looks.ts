import { computed } from 'vue'
import type { Id } from '../../base/records/common'
import { isReservedByMeInRange } from '../../data/availability/availability'
import type { Desk } from '../../data/availability/desk'
import type { Room } from '../../data/availability/room'
import { useDesks } from '../../data/desks-and-rooms/desks-store'
import { useRooms } from '../../data/desks-and-rooms/rooms-store'
import { useBuildingTime } from '../../data/place/building-time'
import { useSearch } from '../../data/search/search-store'
import { getDeskLook, getOccupancyOnDay, getRoomLook, type Look } from './looks'

/**
 * Computes how each desk and room is drawn: by its availability in the hours that the user chose on the map, or else in
 * the rest of today. Until the floor loads, cached records are "unknown".
 */
export function useLooks(getFloorId: () => Id) {
  const search = useSearch()
  const { isDateToday } = useBuildingTime()
  const isToday = computed(() => search.selectedDayOnMap === null || isDateToday(search.selectedDayOnMap))
  const areDesksLoaded = computed(() => useDesks().loaded(getFloorId()))
  const areRoomsLoaded = computed(() => useRooms().loaded(getFloorId()))

  function isMine({ events }: Desk | Room) {
    const { start, end } = search.selectedFutureHoursOnMap
    return start !== null && end !== null && isReservedByMeInRange(events, { start, end })
  }

  return {
    ofDesk(desk: Desk): Look {
      if (!areDesksLoaded.value) return 'unknown'
      const { status } = desk.availability
      const isPartlyMine = status === 'partial-availability' && isMine(desk)
      return getDeskLook(status, getOccupancyOnDay(desk.occupancy, isToday.value), isPartlyMine)
    },

    ofRoom(room: Room): Look | undefined {
      const look = getRoomLook(
        room.availability?.status,
        getOccupancyOnDay(room.occupancy, isToday.value),
        isMine(room),
      )
      return look && (areRoomsLoaded.value ? look : 'unknown')
    },
  }
}

import { computed } from 'vue'
import type { Id } from '../../base/records/common'
import { Room } from '../../data/availability/room'
import { acquireFloorRooms } from '../../data/desks-and-rooms/floor-subscriptions'
import { useRooms } from '../../data/desks-and-rooms/rooms-store'
import { usePlace } from '../form/place/use-place'

const canBookOrClaim = ({ isBookable, occupancy }: Room) =>
  isBookable || (Boolean(occupancy) && occupancy !== 'disabled')

/** Loads a room for its page. `room` is undefined if the floor lacks it, or if it can be neither booked nor claimed. */
export function useRoom(floorId: Id, roomId: Id) {
  const place = usePlace({ floorId, lists: useRooms(), listKey: floorId, acquire: () => acquireFloorRooms(floorId) })
  const room = computed(() => {
    const found = Room.find(floorId, roomId)
    return found && canBookOrClaim(found) ? found : undefined
  })
  return { ...place, room }
}

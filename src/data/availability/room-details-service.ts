import type { Id } from '../../base/records/common'
import { dataWhenAvailable } from '../../base/promises'
import { useMapEntities } from '../app/map-entities-store'
import { useCurrentLocation } from '../location/current-location-store'
import { useRooms } from '../desks-and-rooms/rooms-store'

const nextTurn = () => new Promise(resolve => setTimeout(resolve))

export const RoomDetailsService = {
  /** Whether something can be reported in the room at a place, by default the user's own. */
  isWorkRequestEnabled({ floorId, zoneID, mode, otherModeZones } = useCurrentLocation().persistedLocation): boolean {
    const roomId = mode === 'room' ? zoneID : otherModeZones.room
    return useRooms().find(floorId ?? '', roomId ?? '')?.workOrderEnabled ?? false
  },

  /** Waits for the rooms of a floor, unless the map shows none. */
  async awaitUpdatesForFloor(floorId: Id): Promise<void> {
    const isSettled = () => !useMapEntities().layers.room.enabled || useRooms().settled(floorId)
    // On a change of floor the layer goes off for a moment.
    do {
      await dataWhenAvailable(isSettled)()
      await nextTurn()
    } while (!isSettled())
  },
}

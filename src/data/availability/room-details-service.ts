import type { Id } from '../../base/records/common'
import { dataWhenAvailable } from '../../base/promises'
import { useMapEntities } from '../app/map-entities-store'
import { useCurrentLocation } from '../location/current-location-store'
import { useRooms } from '../desks-and-rooms/rooms-store'

const nextTurn = () => new Promise(resolve => setTimeout(resolve))

export const RoomDetailsService = {
  /** Whether work requests are enabled for the room at a location, by default the user's location. */
  isWorkRequestEnabled({ floorId, zoneID, mode, otherModeZones } = useCurrentLocation().persistedLocation): boolean {
    const roomId = mode === 'room' ? zoneID : otherModeZones.room
    return useRooms().find(floorId ?? '', roomId ?? '')?.workOrderEnabled ?? false
  },

  /** Resolves once the floor's rooms have loaded, or when the map's room layer is disabled. */
  async awaitUpdatesForFloor(floorId: Id): Promise<void> {
    const isSettled = () => !useMapEntities().layers.room.enabled || useRooms().settled(floorId)
    // The layer is briefly disabled during a floor change, so check again after a tick.
    do {
      await dataWhenAvailable(isSettled)()
      await nextTurn()
    } while (!isSettled())
  },
}

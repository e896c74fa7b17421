import type { Id } from '../../base/records/common'
import { Room } from '../availability/room'
import { useLocationData } from '../buildings/location-data-store'
import { CurrentFeature } from '../features/current-feature'
import { CurrentFloor } from './current-floor'
import { useCurrentLocation, type CurrentLocationRecord } from '../location/current-location-store'
import { toTilesPath } from '../place/tiles-path'

/** Extends a location with its room and its available actions. */
function describe(location: CurrentLocationRecord) {
  const { floorId = '', otherModeZones, zoneID } = location
  const getZoneId = (mode = location.mode): Id | undefined =>
    mode === location.mode ? zoneID : mode && otherModeZones[mode]
  const room = Room.find(floorId, getZoneId('room') ?? '')
  const isBookableRoom = room?.isBookable ?? false
  const roomOccupancyEnabled = room !== undefined && room.occupancy !== 'disabled'
  const myRoomEvents = room?.events.filter(event => event.reservedByCurrentUser) ?? []

  /** At most one room action is true. Priority: see own bookings, then book the room, then see the room. */
  function getAvailableActions() {
    const isMine = myRoomEvents.length > 0
    const isRoomShown = isMine || isBookableRoom || roomOccupancyEnabled
    return onlyWithNavigation({
      'see-room-bookings': isMine,
      'book-room': !isMine && isBookableRoom,
      'see-room': !isMine && !isBookableRoom && roomOccupancyEnabled,
      temperature: getZoneId('air') !== undefined,
      lighting: getZoneId('light') !== undefined,
      'work-request': room?.workOrderEnabled ?? false,
      'see-desks': !isRoomShown && CurrentFloor.get().hasDesks,
      directions: CurrentFeature.get('directions').hasBuildingAccess(),
    })
  }

  return {
    ...location,
    room,
    // The building data has the room's name before the room list has loaded.
    name: room?.visname || useLocationData().find(getZoneId('room') ?? '')?.zoneName || location.zoneName,
    tilesPath: toTilesPath(location.building?.shortname, location.floorName, location.spaceId),
    isBookableRoom,
    roomOccupancyEnabled,
    myRoomEvents,
    getZoneId,
    hasZoneId: (id: Id) => id === zoneID || Object.values(otherModeZones).includes(id),
    getAvailableActions,
  }
}

/** Turns all actions off in buildings that have the `hideNavigation` feature. */
export function onlyWithNavigation<T extends Record<string, boolean>>(actions: T): T {
  if (!CurrentFeature.get('hideNavigation').hasBuildingAccess()) return actions
  return Object.fromEntries(Object.keys(actions).map(action => [action, false])) as T
}

export const CurrentLocation = {
  /** The location that the user is viewing. */
  get: () => describe(useCurrentLocation().currentLocation),
  /** Where the user is. */
  persisted: () => describe(useCurrentLocation().persistedLocation),
}

import { computed, watch } from 'vue'
import { emit } from '../../base/events'
import { useMapEntities } from '../app/map-entities-store'
import { acquireFloorDesks, acquireFloorRooms } from '../desks-and-rooms/floor-subscriptions'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentFloor, useCurrentLocation } from '../location/current-location-store'

/** What follows from the floor that the user looks at, and from the one on which they are. */
export function followFloor() {
  followLayers()
  keepFloorsLive()
  tellAnalytics()
}

/** The map offers the layers that the building has, and of these the ones with something on this floor. */
function followLayers() {
  const { initialize } = useMapEntities()
  const locationData = useLocationData()
  watch(
    () => locationData.building,
    () => {
      const available = (...modes: string[]) => ({ available: modes.some(locationData.isModeAvailable) })
      initialize({
        air: available('air'),
        light: available('light'),
        amenities: available('amenities'),
        room: available('room', 'roomOccupancy', 'calendarFeed'),
        desks: available('desks'),
      })
    },
  )
  const currentFloor = useCurrentFloor()
  watch(
    () => currentFloor.id,
    () => {
      const floor = currentFloor.data
      if (!floor) return
      const enabled = (list: readonly unknown[] = []) => ({ enabled: list.length > 0 })
      initialize({
        air: enabled(floor.locations.air),
        light: enabled(floor.locations.light),
        amenities: enabled(floor.amenities),
        room: enabled(floor.locations.room),
        desks: { enabled: floor.desks_available },
      })
    },
  )
}

/** Who leafs through the floors gets live data where they stop. */
const PAUSE = 500

/** Desks and rooms stay up to date on the floor on show, and on the user's own meanwhile. */
function keepFloorsLive() {
  const held = new Map<string, () => void>()
  const wanted = computed(() => {
    const { desks, room } = useMapEntities().layers
    const floors = new Set([useCurrentLocation().persistedLocationFloor?.id, useCurrentFloor().id])
    const holds: [string, () => () => void][] = []
    for (const id of floors) {
      if (id && desks.available) holds.push([`desks ${id}`, () => acquireFloorDesks(id)])
      if (id && room.available) holds.push([`rooms ${id}`, () => acquireFloorRooms(id)])
    }
    return new Map(holds)
  })

  function hold() {
    for (const [name, acquire] of wanted.value) if (!held.has(name)) held.set(name, acquire())
    for (const [name, release] of held) {
      if (wanted.value.has(name)) continue
      release()
      held.delete(name)
    }
  }
  watch(wanted, (_, __, onCleanup) => {
    const timer = setTimeout(hold, PAUSE)
    onCleanup(() => clearTimeout(timer))
  })
}

/** Analytics name the user's own place with everything that they do. */
function tellAnalytics() {
  const location = useCurrentLocation()
  watch(
    [
      () => location.persistedLocation.building?.shortname,
      () => location.persistedLocationFloor?.name,
      () => location.persistedLocation.zoneName,
      () => location.persistedLocation.zoneID,
    ],
    ([building, floor, zone, zoneId]) => {
      const properties = { Building: building, Floor: floor, Zone: zone, 'Zone UID': zoneId }
      emit('tracker.updateSuperProperties', properties)
      emit('tracker.updateUserProperties', properties)
    },
  )
}

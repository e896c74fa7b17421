import { computed, watch } from 'vue'
import { emit } from '../../base/events'
import { useMapEntities } from '../app/map-entities-store'
import { acquireFloorDesks, acquireFloorRooms } from '../desks-and-rooms/floor-subscriptions'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentFloor, useCurrentLocation } from '../location/current-location-store'

/** Keeps map layers, live subscriptions and analytics properties in step with the displayed and the user's floor. */
export function followFloor() {
  followLayers()
  keepFloorsLive()
  syncAnalyticsLocation()
}

/** A layer is available if the building supports it, and enabled if the displayed floor has content for it. */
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

/** Debounce in ms, so that paging through floors subscribes only to the floor where the user stops. */
const SUBSCRIBE_DELAY = 500

/** Subscribes to the desks and rooms of both the displayed floor and the user's own floor. */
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
    const timer = setTimeout(hold, SUBSCRIBE_DELAY)
    onCleanup(() => clearTimeout(timer))
  })
}

/** Attaches the user's location to all analytics events and to their analytics profile. */
function syncAnalyticsLocation() {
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

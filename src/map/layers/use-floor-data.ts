import { onScopeDispose, watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { t } from '../../base/translator'
import { emit } from '../../base/events'
import { useApp } from '../../data/app/app-store'
import { mapEntityKeys, useMapEntities } from '../../data/app/map-entities-store'
import type { Floor } from '../../data/buildings/location-data'
import { useDirections } from '../../data/directions/directions-store'
import { useDesks } from '../../data/desks-and-rooms/desks-store'
import { acquireFloorDesks, acquireFloorRooms } from '../../data/desks-and-rooms/floor-subscriptions'
import { useRooms } from '../../data/desks-and-rooms/rooms-store'
import { FloorNeighborhoods } from '../../data/neighborhoods/floor-neighborhoods'
import { useNeighborhoods } from '../../data/neighborhoods/neighborhoods-store'
import { texts } from './texts'

/** Loads what the layers draw for one floor, for the life of the calling component. */
export function useFloorData(floor: Floor) {
  const { layers } = useMapEntities()
  // The app subscribes to the displayed floor anyway, but only after a delay.
  for (const [layer, acquire] of [
    ['desks', acquireFloorDesks],
    ['room', acquireFloorRooms],
  ] as const)
    watch(
      () => layers[layer].available,
      (isAvailable, _, onCleanup) => isAvailable && onCleanup(acquire(floor.id)),
      { immediate: true },
    )
  loadNeighborhoods(floor)
  trackFloorView(floor)
}

function loadNeighborhoods(floor: Floor) {
  let isDisplayed = true
  onScopeDispose(() => (isDisplayed = false))
  watch(FloorNeighborhoods.nhdlist, () => FloorNeighborhoods.setMapEntities(), { immediate: true })
  async function load() {
    try {
      await useNeighborhoods().fetchFloor({ floor, buildingShortname: floor.buildingShortname })
    } catch {
      // Without a network, "Connectivity Error" says what is wrong. A route does not need this data.
      if (!isDisplayed || !useApp().onLine || useDirections().path) return
      emit('toast.showToast', {
        id: 'neighborhoodRequestFailed',
        title: t(texts.floorDataError),
        description: t(texts.contactAdministrator),
        icon: { name: 'alert' },
        style: 'error',
      })
    }
  }
  // Repeats a failed request once the network returns or the route is closed.
  watch([() => useApp().onLine, () => useDirections().path === undefined], ([onLine]) => onLine && void load(), {
    immediate: true,
  })
}

/** Tracks one analytics event for the floor, once its desks and rooms have loaded. */
function trackFloorView({ id, name, buildingShortname }: Floor) {
  const { layers } = useMapEntities()
  const isLoaded = () =>
    (useDesks().loaded(id) || !layers.desks.available) && (useRooms().loaded(id) || !layers.room.available)
  const track = () =>
    trackEvent('Floor Map Updated', {
      availableLayers: mapEntityKeys.filter(key => layers[key].enabled),
      visibleLayers: mapEntityKeys.filter(key => layers[key].visible),
      'Viewed Building': buildingShortname,
      'Viewed Floor': name,
    })
  if (isLoaded()) track()
  else watch(isLoaded, track, { once: true, flush: 'post' })
}

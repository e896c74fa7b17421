import { computed, onMounted, watch } from 'vue'
import { trackEvent } from '../../../base/analytics'
import { mapEntityKeys, useMapEntities, type MapEntityKey } from '../../../data/app/map-entities-store'
import { useBuildingTime } from '../../../data/place/building-time'
import { useSearch } from '../../../data/search/search-store'
import { useTime } from '../../../data/time-store'

/** Another day has no temperatures, and is viewed for its bookings. */
const VISIBLE_ON_FUTURE_DAY: Partial<Record<MapEntityKey, boolean>> = {
  air: false,
  room: true,
  desks: true,
  amenities: true,
}

/** The map's layer switches. A future day overrides them without changing them, so they come back with today. */
export function useLayerToggles() {
  const mapEntities = useMapEntities()
  const { layers } = mapEntities
  const search = useSearch()
  const { getStartOfDay } = useBuildingTime()
  const isFutureDay = computed(() => getStartOfDay(search.selectedDayOnMap ?? 0) > useTime().now)

  function isVisible(layer: MapEntityKey) {
    const { enabled, visible } = layers[layer]
    return isFutureDay.value && enabled ? (VISIBLE_ON_FUTURE_DAY[layer] ?? visible) : visible
  }

  function trackToggle(layer: MapEntityKey) {
    const visibleLayers = mapEntityKeys.filter(isVisible)
    trackEvent('Map Layer Toggled', { layer, visible: isVisible(layer), visibleLayers })
  }

  return {
    isVisible,
    isAvailable: (layer: MapEntityKey) => layers[layer].available,
    isSelected: (layer: MapEntityKey) => layers[layer].enabled && isVisible(layer),
    isDisabled: (layer: MapEntityKey) => layer !== 'neighborhoods' && (isFutureDay.value || !layers[layer].enabled),
    trackToggle,
    toggle: (layer: MapEntityKey) => {
      mapEntities.toggle(layer)
      trackToggle(layer)
    },
  }
}

/** Handles the layer changes that the user does not make. Call it once per map. */
export function useAutomaticLayers() {
  const { layers } = useMapEntities()
  const { isVisible, toggle, trackToggle } = useLayerToggles()

  watch(
    () => mapEntityKeys.filter(layer => isVisible(layer) !== layers[layer].visible),
    (overridden, before) => overridden.filter(layer => !before.includes(layer)).forEach(trackToggle),
  )

  // Starts after the first floor has set the layer up, so that only a change of building switches layers.
  onMounted(() =>
    watch(
      () => layers.neighborhoods.available,
      isAvailable => {
        const layer = isAvailable ? 'neighborhoods' : 'air'
        if (!layers[layer].visible) toggle(layer)
      },
    ),
  )
}

import { onMounted, watch } from 'vue'
import { trackEvent } from '../../../base/analytics'
import { mapEntityKeys, useMapEntities, type MapEntityKey } from '../../../data/app/map-entities-store'
import { isFutureDayOnMap, isLayerVisible } from '../../../data/availability/visible-layers'

function trackToggle(layer: MapEntityKey) {
  const visibleLayers = mapEntityKeys.filter(isLayerVisible)
  trackEvent('Map Layer Toggled', { layer, visible: isLayerVisible(layer), visibleLayers })
}

/** The map's layer switches. A future day locks all but the neighborhoods'. */
export function useLayerToggles() {
  const mapEntities = useMapEntities()
  const { layers } = mapEntities

  return {
    isAvailable: (layer: MapEntityKey) => layers[layer].available,
    isSelected: (layer: MapEntityKey) => layers[layer].enabled && isLayerVisible(layer),
    isDisabled: (layer: MapEntityKey) => layer !== 'neighborhoods' && (isFutureDayOnMap() || !layers[layer].enabled),
    toggle: (layer: MapEntityKey) => {
      mapEntities.toggle(layer)
      trackToggle(layer)
    },
  }
}

/** Handles the layer changes that the user does not make. Call it once per map. */
export function useAutomaticLayers() {
  const { layers } = useMapEntities()
  const { toggle } = useLayerToggles()

  watch(
    () => mapEntityKeys.filter(layer => isLayerVisible(layer) !== layers[layer].visible),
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

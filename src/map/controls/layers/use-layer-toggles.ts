import { onMounted, watch } from 'vue'
import { trackEvent } from '../../../base/analytics'
import { mapEntityKeys, useMapEntities, type MapEntityKey } from '../../../data/app/map-entities-store'
import { isFutureDayOnMap, isLayerVisible } from '../../../data/availability/visible-layers'

function trackToggle(layer: MapEntityKey) {
  const visibleLayers = mapEntityKeys.filter(isLayerVisible)
  trackEvent('Map Layer Toggled', { layer, visible: isLayerVisible(layer), visibleLayers })
}

/** The map's layer toggles. While a future day is selected, all except the neighborhoods toggle are disabled. */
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

  // Watches only after mounting, so that a change of building switches layers but the initial setup does not.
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

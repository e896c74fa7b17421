import { defineStore } from 'pinia'
import { ref } from 'vue'

export const mapEntityKeys = ['air', 'light', 'amenities', 'room', 'desks', 'neighborhoods'] as const
export type MapEntityKey = (typeof mapEntityKeys)[number]

export interface MapLayer {
  /** The building offers this layer. */
  available: boolean
  /** The displayed floor has content for this layer. */
  enabled: boolean
  /** The user has this layer switched on. */
  visible: boolean
}
type Layers = Record<MapEntityKey, MapLayer>

/** Air zones and neighborhoods both colour the whole floor, so they are mutually exclusive. */
const exclusiveLayers: readonly MapEntityKey[] = ['air', 'neighborhoods']

const isVisibleAtStart = (key: MapEntityKey) => key !== 'neighborhoods'

/** The layers of the floor map. */
export const useMapEntities = defineStore('mapEntities', () => {
  const layers = ref(
    Object.fromEntries(
      mapEntityKeys.map(key => [key, { available: false, enabled: false, visible: isVisibleAtStart(key) }]),
    ) as Layers,
  )
  const change = (key: MapEntityKey, changes: Partial<MapLayer>) => {
    layers.value[key] = { ...layers.value[key], ...changes }
  }
  const hide = (key: MapEntityKey) => change(key, { visible: false })
  const show = (key: MapEntityKey) => change(key, { visible: true })

  function toggle(key: MapEntityKey) {
    if (layers.value[key].visible) return hide(key)
    show(key)
    if (exclusiveLayers.includes(key)) for (const other of exclusiveLayers) if (other !== key) hide(other)
  }

  function initialize(changes: Partial<Record<MapEntityKey, Partial<MapLayer>>> = {}) {
    for (const key of mapEntityKeys) change(key, changes[key] ?? {})
  }

  return {
    layers,
    toggle,
    hide,
    show,
    enable: (key: MapEntityKey) => change(key, { enabled: true, visible: true }),
    disable: (key: MapEntityKey) => change(key, { enabled: false, visible: false }),
    initialize,
    resetVisibility: () => mapEntityKeys.forEach(key => change(key, { visible: isVisibleAtStart(key) })),
  }
})

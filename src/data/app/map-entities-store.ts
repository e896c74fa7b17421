import { defineStore } from 'pinia'
import { ref } from 'vue'

export const mapEntityKeys = ['air', 'light', 'amenities', 'room', 'desks', 'neighborhoods'] as const
export type MapEntityKey = (typeof mapEntityKeys)[number]

export interface MapLayer {
  /** The building offers this layer. */
  available: boolean
  /** The floor shown has something on it. */
  enabled: boolean
  /** The user wants to see it. */
  visible: boolean
}
type Layers = Record<MapEntityKey, MapLayer>

/** Zones of air and neighborhoods both colour the whole floor, so only one of them shows. */
const rivals: readonly MapEntityKey[] = ['air', 'neighborhoods']

/** The layers of the floor map. */
export const useMapEntities = defineStore('mapEntities', () => {
  const layers = ref(
    Object.fromEntries(
      mapEntityKeys.map(key => [key, { available: false, enabled: false, visible: key !== 'neighborhoods' }]),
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
    if (rivals.includes(key)) for (const rival of rivals) if (rival !== key) hide(rival)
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
  }
})

import { useMapEntities, type MapEntityKey } from '../app/map-entities-store'
import { useBuildingTime } from '../place/building-time'
import { useSearch } from '../search/search-store'
import { useTime } from '../time-store'

/** Another day has no temperatures, and is viewed for its bookings. */
const VISIBLE_ON_FUTURE_DAY: Partial<Record<MapEntityKey, boolean>> = {
  air: false,
  room: true,
  desks: true,
  amenities: true,
}

export function isFutureDayOnMap(): boolean {
  const day = useSearch().selectedDayOnMap
  return !!day && useBuildingTime().getStartOfDay(day) > useTime().now
}

/** A future day overrides the user's layer switches without changing them, so they come back with today. */
export function isLayerVisible(layer: MapEntityKey): boolean {
  const { enabled, visible } = useMapEntities().layers[layer]
  return enabled && isFutureDayOnMap() ? (VISIBLE_ON_FUTURE_DAY[layer] ?? visible) : visible
}

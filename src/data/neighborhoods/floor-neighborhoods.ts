import type { Id } from '../../base/records/common'
import { useMapEntities } from '../app/map-entities-store'
import { CurrentFeature } from '../features/current-feature'
import { useCurrentFloor } from '../location/current-location-store'
import { usePreferences } from '../user/preferences-store'
import { useNeighborhoods } from './neighborhoods-store'

/** The neighborhoods of the displayed floor. */
export const FloorNeighborhoods = {
  /** Empty until the floor's list is loaded. */
  nhdlist: () => useNeighborhoods().nbhdsOnFloor(useCurrentFloor().id ?? '') ?? [],

  /** The ids that the user has hidden on the map. Without a saved choice, none is hidden. */
  nhdExcludedLayer(): Id[] {
    const floor = useCurrentFloor().data
    const selected = floor && usePreferences().getSelectedNeighborhoods(floor.buildingId, floor.id)
    if (!selected) return []
    const ids = FloorNeighborhoods.nhdlist().map(({ id }) => id)
    return ids.filter(id => !selected.includes(id))
  },

  /** Updates the map's neighborhoods layer. The layer is disabled while the floor's list is not loaded. */
  setMapEntities() {
    const available = CurrentFeature.get('neighborhoods').hasBuildingAccess()
    useMapEntities().initialize({ neighborhoods: { available, enabled: FloorNeighborhoods.nhdlist().length > 0 } })
  },
}

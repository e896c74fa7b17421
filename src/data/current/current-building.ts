import type { Id } from '../../base/records/common'
import { useApp } from '../app/app-store'
import { CurrentFeature } from '../features/current-feature'
import { useCurrentBuilding } from '../place/current-building-store'
import { onlyWithNavigation } from './current-location'
import { useCurrentLocation } from '../location/current-location-store'
import { setCurrentBuilding } from '../place/place'
import { useWhereami } from '../place/whereami-store'

const isOn = (feature: 'temperature' | 'lighting' | 'workRequest') => CurrentFeature.get(feature).hasBuildingAccess()

/** The building in which the user works. */
export const CurrentBuilding = {
  get() {
    const { data } = useCurrentBuilding()
    return {
      ...data,
      valid: data.id !== '',
      absImageUrl: data.imageUrl ? useApp().serverURL + data.imageUrl : '',
      /** The actions that are available without a zone. */
      getAvailableActions: () =>
        onlyWithNavigation({
          temperature: isOn('temperature'),
          lighting: isOn('lighting'),
          'work-request': isOn('workRequest'),
        }),
    }
  },

  /** Moves the user to a building. Skips the request if the user is already in this building and has no zone. */
  async set(id: Id): Promise<void> {
    const { persistedLocation } = useCurrentLocation()
    if (id !== useWhereami().lastBuildingId || persistedLocation.zoneIsValid) await setCurrentBuilding(id)
  },
}

import { computed } from 'vue'
import { t } from '../../base/translator'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useCurrentFloor, useCurrentLocation } from '../../data/location/current-location-store'
import { useSearch } from '../../data/search/search-store'
import { hasNavigation } from '../frame/has-navigation'
import { texts } from './texts'

/** Breadcrumbs (building, floor, zone) for the viewed location. Each has the search filter that lists its options. */
export function usePlacePath() {
  const building = useCurrentBuilding()
  const floor = useCurrentFloor()
  const location = useCurrentLocation()
  const search = useSearch()

  return computed(() => {
    const buildingName = location.shown.building?.fullname ?? building.data.fullname
    const floorName = floor.data && `${t(texts.floor)} ${floor.data.name}`
    const zoneName = floor.data?.locationHash[location.prioritizedZoneId ?? '']?.zoneName
    const steps = [
      { filter: 'buildings', name: buildingName, prompt: texts.selectBuilding, isPossible: buildingName !== '' },
      { filter: 'floors', name: floorName, prompt: texts.selectFloor, isPossible: floorName !== undefined },
      { filter: 'locations', name: zoneName, prompt: texts.selectLocation, isPossible: floorName !== undefined },
    ]

    // Once a step is unknown or being chosen, all later steps show their prompt instead of a name.
    let isKnown = true
    return steps.slice(0, hasNavigation() ? 3 : 1).map(({ filter, name, prompt, isPossible }) => {
      const isCurrent = search.hasFilter(filter)
      isKnown &&= Boolean(name) && !isCurrent
      return { filter, text: isKnown ? name! : t(prompt), isCurrent, isDisabled: !isPossible && !isCurrent }
    })
  })
}

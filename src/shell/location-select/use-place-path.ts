import { computed } from 'vue'
import { t } from '../../base/translator'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useCurrentFloor, useCurrentLocation } from '../../data/location/current-location-store'
import { useSearch } from '../../data/search/search-store'
import { hasNavigation } from '../frame/has-navigation'
import { texts } from './texts'

/** The steps down to what the user looks at. The search panel, with its filter, lists what each could be instead. */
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

    // What lies below a step that is being chosen is open too.
    let isKnown = true
    return steps.slice(0, hasNavigation() ? 3 : 1).map(({ filter, name, prompt, isPossible }) => {
      const isCurrent = search.hasFilter(filter)
      isKnown &&= Boolean(name) && !isCurrent
      return { filter, text: isKnown ? name! : t(prompt), isCurrent, isDisabled: !isPossible && !isCurrent }
    })
  })
}

/*
 * Connects the pure subfilter rules to the stores. The first composable feeds them the search
 * state, the user's on-premises flag and the displayed floor; the second builds on it to turn the
 * floor choice into floor records.
 */
import { computed } from 'vue'
import { useCurrentFloor } from '../../data/location/current-location-store'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useSearch } from '../../data/search/search-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { fitsChoice, getActiveSubfilters } from './subfilters'

export function useActiveSubfilters() {
  const search = useSearch()
  const user = useUserInfo()
  const floor = useCurrentFloor()
  return computed(() =>
    getActiveSubfilters(search.subfilters, {
      filter: search.filter,
      onPremSearch: Boolean(user.onPremSearch),
      floorId: floor.id,
    }),
  )
}

/** The floor that the floor subfilter names, or every floor of the building for "All". */
export function useChosenFloors() {
  const subfilters = useActiveSubfilters()
  const building = useCurrentBuilding()
  const floorSelected = computed(() => subfilters.value.floorSelected)
  // With no choice stored, the displayed floor's id arrives here and only that floor passes. Under
  // a filter that offers no floor, the value is undefined and every floor passes.
  return computed(() => building.sortedFloors.filter(({ id }) => fitsChoice(floorSelected.value, id)))
}

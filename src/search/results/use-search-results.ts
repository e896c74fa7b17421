import { computed, onMounted, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { createRequestGuard } from '../../base/request-guard'
import { debounce } from '../../base/utils/function-utils'
import { useCurrentFloor, useCurrentLocation } from '../../data/location/current-location-store'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { searchApi } from '../../data/search/search-api'
import type { SearchResult } from '../../data/search/search-back-end'
import { useSearch } from '../../data/search/search-store'
import { useRouteEndPicker } from '../directions/route-end-picker'
import { useActiveSubfilters } from '../filters/use-active-subfilters'
import { fetchResults } from './fetch-results'
import { toSearchRequest, type SearchCriteria } from './search-request'

/** In ms. */
const TYPING_PAUSE = 300

/** A search result with the criteria that it was found for. */
export type FoundHits = SearchResult & { criteria: SearchCriteria }

/** The kind of the hits and the place where they are. */
const scopeOf = (criteria: SearchCriteria) =>
  JSON.stringify([toSearchRequest(criteria).refinedFilters, criteria.subfilters.neighborhood])

/** Searches whenever the criteria change. The previous result stays until the newest search has ended. */
export function useSearchResults(getTerm: () => string) {
  const search = useSearch()
  const building = useCurrentBuilding()
  const floor = useCurrentFloor()
  const location = useCurrentLocation()
  const subfilters = useActiveSubfilters()
  const picker = useRouteEndPicker()
  const beginSearch = createRequestGuard()

  const result = shallowRef<FoundHits>()
  const showDefaultView = computed(() => !search.filter && !getTerm())
  const searchPending = ref(!showDefaultView.value)
  const error = ref(false)

  const filters = computed(() => ({
    filter: search.filter,
    category: search.params.category,
    subfilters: subfilters.value,
    buildingId: floor.data?.buildingId ?? building.data.id,
    floorId: floor.id,
    ...(picker && { directionsView: true, otherEnd: picker.otherEnd }),
  }))
  const getCriteria = (): SearchCriteria => ({ ...filters.value, term: getTerm() })
  /** The zone is included because the hosted index ranks by it. */
  const paramsToWatch = computed(() =>
    JSON.stringify([filters.value, location.loaded, location.currentLocation.zoneID]),
  )

  async function runSearch() {
    const backEnd = searchApi()
    // A link can open the panel before the user's floor is known. The watcher starts the search again then.
    const waitsForFloor = !location.loaded && (search.filter === 'locations' || 'floorSelected' in subfilters.value)
    if (!backEnd || waitsForFloor) return
    const isNewest = beginSearch()
    const criteria = getCriteria()
    searchPending.value = true
    const found = await fetchResults(backEnd, criteria).catch(() => undefined)
    if (!isNewest()) return
    result.value = found && { ...found, criteria }
    error.value = !found
    searchPending.value = false
  }
  const searchAfterPause = debounce(() => void runSearch(), TYPING_PAUSE)

  function cancel() {
    searchAfterPause.cancel()
    beginSearch()
  }

  // After rendering, because the controls of a new filter write their subfilters when they are created.
  onMounted(() =>
    watch(
      [paramsToWatch, searchApi, getTerm],
      ([params, backEnd], [previousParams, previousBackEnd]) => {
        cancel()
        searchPending.value = !showDefaultView.value
        if (showDefaultView.value) result.value = undefined
        else if (params === previousParams && backEnd === previousBackEnd) searchAfterPause()
        else void runSearch()
      },
      { immediate: true, flush: 'post' },
    ),
  )
  onScopeDispose(cancel)

  /** The previous hits are of another kind or place. Users could take them for those that they are waiting for. */
  const isOutdated = computed(
    () => result.value !== undefined && scopeOf(result.value.criteria) !== scopeOf(getCriteria()),
  )

  return { result, isOutdated, searchPending, error, showDefaultView, retry: runSearch }
}

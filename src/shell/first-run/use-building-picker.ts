/*
 * Fetches the buildings that the user may choose from and holds the state of a stepwise choice:
 * country, city, then building. A search starts as soon as `searchApi` holds a back end, and its
 * hits pass through `showBuildings`, which skips steps with a single option. The lists are
 * computed from `buildings` and `chosen`, so moving a step forward or back only changes `chosen`.
 * Picking a building calls `choose`, and the modal closes once the current building's name
 * changes.
 */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import { HttpError } from '../../base/http'
import { repeatIfCutOff } from '../../base/page-leave'
import { createRequestGuard } from '../../base/request-guard'
import type { Id } from '../../base/records/common'
import { DEFAULT_ROUTE } from '../../base/screens'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { naturalCompare } from '../../base/utils/string-utils'
import { transformHttpError } from '../../data/app/transform-http-error'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { searchApi } from '../../data/search/search-api'
import type { SearchBackEnd, SearchHitRecord } from '../../data/search/search-back-end'
import { RESET_PARAMS } from '../../data/search/search-params'
import { modalizer } from '../../kit/modals/modalizer'
import { texts } from './texts'

const { otherCountries, otherCities } = texts.picker

/** Returns [country, city], with fallback names for missing values. */
const placeOf = ({ country, city }: SearchHitRecord) => [country || t(otherCountries), city || t(otherCities)]

/** All buildings that the user may choose from, narrowed down by country and city where there are several. */
export function useBuildingPicker() {
  const { changeBuilding } = useService('CurrentLocationService')
  const router = useService('router')
  const beginSearch = createRequestGuard()
  const close = () => modalizer('onboardingModal').close()

  // Undefined until hits arrive, which differs from an empty list, the result of a search without
  // hits.
  const buildings = shallowRef<readonly SearchHitRecord[]>()
  /** The selection so far: [], [country] or [country, city]. */
  const chosen = ref<readonly string[]>([])
  const isMultiStep = ref(true)
  const movingTo = ref<Id>('')
  const failure = ref('')

  // An empty place matches every building. The filter returns a new array, so `choices` can sort
  // it without reordering `buildings`.
  const within = (place: readonly string[]) =>
    (buildings.value ?? []).filter(building => place.every((name, step) => placeOf(building)[step] === name))
  // The length of `place` is also the index of the next level: [] lists countries and ['Norway']
  // lists the cities there. It must stay below 2, because `placeOf` returns only two names.
  const namesWithin = (place: readonly string[]) =>
    [...new Set(within(place).map(building => placeOf(building)[place.length]!))].sort(naturalCompare)

  async function search(backEnd: SearchBackEnd) {
    const isNewest = beginSearch()
    try {
      const { hits } = await repeatIfCutOff(() =>
        backEnd.search({
          filter: 'buildings',
          keyValuePairs: { searchGroup: 'Building' },
          hitsPerPage: 1000,
        }),
      )
      if (isNewest()) showBuildings(hits)
    } catch (error) {
      if (isNewest()) reportFailure(error)
    }
  }

  function showBuildings(hits: readonly SearchHitRecord[]) {
    const [only, ...others] = hits
    if (only && !others.length) {
      close()
      repeatIfCutOff(() => changeBuilding(only.id)).catch(reportFailure)
      return
    }
    buildings.value = hits
    let place: readonly string[] = []
    // If all hits are in Norway but spread over Oslo and Bergen, `place` becomes ['Norway'] and
    // the loop stops at two cities. Without hits it stops at once, with no names.
    while (place.length < 2 && namesWithin(place).length === 1) place = [...place, ...namesWithin(place)]
    chosen.value = place
    isMultiStep.value = place.length < 2
  }

  watch(searchApi, backEnd => backEnd && void search(backEnd), { immediate: true })
  // Beginning another request on disposal outdates a running search, so its late result is
  // ignored.
  onScopeDispose(beginSearch)

  async function choose(id: Id) {
    // After a success `movingTo` stays set, so a second choice is ignored until the modal closes.
    // Only a failure unlocks it.
    if (movingTo.value) return
    movingTo.value = id
    failure.value = ''
    try {
      if (!(await changeBuilding(id))) throw new Error('The building could not be loaded')
      void router.go(DEFAULT_ROUTE.name, { ...RESET_PARAMS }, DEFAULT_ROUTE.options)
    } catch (error) {
      failure.value = transformHttpError(error)
      movingTo.value = ''
    }
  }

  watch(
    () => useCurrentBuilding().data.fullname,
    name => {
      if (!name) return
      trackEvent('Onboarding Set Building', { 'Building Name': name })
      setTimeout(close, 1000)
    },
  )

  return {
    buildings,
    chosen,
    isMultiStep,
    movingTo,
    failure,
    names: computed(() => (chosen.value.length < 2 ? namesWithin(chosen.value) : [])),
    choices: computed(() =>
      chosen.value.length < 2 ? [] : within(chosen.value).sort((a, b) => naturalCompare(a.name ?? '', b.name ?? '')),
    ),
    narrow: (name: string) => (chosen.value = [...chosen.value, name]),
    back: () => (chosen.value = chosen.value.slice(0, -1)),
    choose,
  }
}

function reportFailure(error: unknown) {
  emit('AppLoadError', {
    'Error Message': error instanceof Error ? error.message : String(error),
    ...(error instanceof HttpError ? { 'Error Code': error.status, 'Request URL': error.url } : {}),
  })
}

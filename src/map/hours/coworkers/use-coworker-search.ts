/*
 * Looks up coworkers for a typed query and exposes the outcome as reactive state. A change to
 * `query` passes through a debounce to the same search function that also runs once during setup.
 * Every run takes its own check from the request guard, and only the newest run may write `people`
 * and the final `state`.
 */
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { dataWhenAvailable } from '../../../base/promises'
import type { PinnedCoworker } from '../../../base/records/search'
import { createRequestGuard } from '../../../base/request-guard'
import { debounce } from '../../../base/utils/function-utils'
import { useLocationData } from '../../../data/buildings/location-data-store'
import { searchApi } from '../../../data/search/search-api'

/** In ms. */
const TYPING_DELAY = 400

async function fetchCoworkers(query: string): Promise<PinnedCoworker[]> {
  // The getter yields undefined until the location data has loaded, which holds back the first
  // search.
  const backEnd = await dataWhenAvailable(() => (useLocationData().locationDataLoaded ? searchApi() : undefined))()
  const { hits } = await backEnd.searchLC({
    query,
    filter: 'coworkers',
    subfilters: { capacity: 'All', floorSelected: '', neighborhood: 'All', onlyUsersWithReservations: false },
    refinedFilters: { category: '', searchGroup: 'User' },
    directionsView: false,
    fromCoworkersDialog: true,
  })
  return hits
}

/** Searches at once, and again whenever the user pauses typing. */
export function useCoworkerSearch() {
  const query = ref('')
  const people = shallowRef<PinnedCoworker[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const beginRequest = createRequestGuard()

  async function search() {
    const isNewest = beginRequest()
    state.value = 'loading'
    // A rejection becomes undefined, which stays distinct from an empty list: no matches end as
    // 'ready', a failure as 'failed'.
    const hits = await fetchCoworkers(query.value).catch(() => undefined)
    if (!isNewest()) return
    people.value = hits ?? []
    state.value = hits ? 'ready' : 'failed'
  }

  const searchSoon = debounce(() => void search(), TYPING_DELAY)
  watch(query, () => searchSoon())
  // Without this, a keystroke just before unmounting would still start a search.
  onScopeDispose(() => searchSoon.cancel())
  void search()

  return { query, people, state }
}

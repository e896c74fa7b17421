import { computed, onScopeDispose, ref, watch } from 'vue'
import { dataWhenAvailable } from '../../../base/promises'
import type { Id } from '../../../base/records/common'
import { RequestStatus } from '../../../base/request-status'
import { useService } from '../../../base/services'
import { isSameId } from '../../../base/utils/id-utils'
import { fetchFloorBuildingId } from '../../../data/buildings/floor-building-api'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useWhereami } from '../../../data/place/whereami-store'
import { useIsMounted } from '../../../kit/use-is-mounted'
import { retrySubscription, type LoadState } from '../load-state'

interface PlaceSource {
  floorId: Id
  /** The desks store or the rooms store, and the key of the list that `acquire` subscribes to. */
  lists: { loaded: (key: Id) => boolean; loading: (key: Id) => boolean; refreshDefault: () => void }
  listKey: Id
  acquire: () => () => void
}

/** The floor's record, if the floor is in the current building. */
export const findFloor = (floorId: Id) => useCurrentBuilding().floors.find(({ id }) => isSameId(id, floorId))

/**
 * Makes the floor's building the current one, because its time zone and booking hours apply to the form, and keeps it
 * until the page closes, even if the user moves meanwhile.
 */
function useFloorBuilding(floorId: Id) {
  const building = useCurrentBuilding()
  const { changeBuilding } = useService('CurrentLocationService')
  const isChanging = ref(false)
  const isMounted = useIsMounted()

  async function changeIfNeeded() {
    // After a cold start the user may already be in this building, and changing to it would drop their zone.
    await dataWhenAvailable(() => building.loaded || useWhereami().status !== RequestStatus.PENDING)()
    await building.awaitFetch()
    if (findFloor(floorId)) return
    const buildingId = await fetchFloorBuildingId(floorId)
    if (isMounted()) await changeBuilding(buildingId)
  }

  async function enter() {
    isChanging.value = true
    // The error is ignored here: `state` reports the failure, because the current building then lacks the floor.
    await changeIfNeeded().catch(() => {})
    isChanging.value = false
  }

  void enter()
  watch(
    () => findFloor(floorId) !== undefined,
    (isFound, _, onCleanup) => isFound && onCleanup(building.hold()),
    { immediate: true, flush: 'sync' },
  )
  const state = computed<LoadState>(() => (findFloor(floorId) ? 'ready' : isChanging.value ? 'loading' : 'failed'))
  return { state, enter }
}

/** Loads what the page of a room or a desk needs: the floor's building, and live data for as long as the page is open. */
export function usePlace({ floorId, lists, listKey, acquire }: PlaceSource) {
  const building = useFloorBuilding(floorId)
  onScopeDispose(acquire())

  // A subscription that is reopened keeps its records, so a page that is ready stays ready and keeps the user's input.
  const listState = computed<LoadState>(previous => {
    if (lists.loaded(listKey)) return 'ready'
    if (!lists.loading(listKey)) return 'failed'
    return previous === 'ready' ? 'ready' : 'loading'
  })

  function retry() {
    if (building.state.value === 'failed') void building.enter()
    else retrySubscription(lists.refreshDefault)
  }

  return { state: computed(() => (building.state.value === 'ready' ? listState.value : building.state.value)), retry }
}

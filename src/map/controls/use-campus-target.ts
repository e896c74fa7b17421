import { shallowRef, watch } from 'vue'
import { captureException } from '../../base/error-reports'
import type { Id } from '../../base/records/common'
import type { Recent } from '../../base/records/stream'
import { fetchCampusRecents } from '../../data/favorites/recents'
import { useCurrentLocation } from '../../data/location/current-location-store'
import { buildingApi } from '../../data/place/building-api'

/** From a campus the toggle leads to the user's most recent location on it, and from a building to its campus. */
type CampusTarget = { recent: Recent } | { campus: { id: Id; fullname: string } }

async function fetchTarget(id: Id, isCampus: boolean, campusId: Id | null): Promise<CampusTarget | undefined> {
  if (isCampus) {
    const [recent] = await fetchCampusRecents(id)
    return recent && { recent }
  }
  if (!campusId) return undefined
  const { fullname = '' } = await buildingApi.fetch(campusId)
  return { campus: { id: campusId, fullname } }
}

/** The target is undefined while it loads, if the request fails, and in a building without a campus. */
export function useCampusTarget() {
  const location = useCurrentLocation()
  const target = shallowRef<CampusTarget>()
  watch(
    () => location.shown.building?.id,
    async (id, _, onCleanup) => {
      let isStale = false
      onCleanup(() => (isStale = true))
      target.value = undefined
      if (!id) return
      const { isCampus, campusBuildingId } = location.shown.building!
      try {
        const found = await fetchTarget(id, isCampus, campusBuildingId ?? null)
        if (!isStale) target.value = found
      } catch (error) {
        captureException(error)
      }
    },
    { immediate: true },
  )
  return target
}

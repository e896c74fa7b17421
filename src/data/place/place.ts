import { watch } from 'vue'
import { on } from '../../base/events'
import type { Id } from '../../base/records/common'
import { useCurrentFeatures } from '../features/current-features-store'
import { buildingApi } from './building-api'
import { useCurrentBuilding } from './current-building-store'
import { useWhereami } from './whereami-store'

/** The place as a whole: where the server sees the user decides which building's settings and features apply. */
export function followPlace() {
  on('whereami.answered', ({ lastBuildingId }) => void useCurrentBuilding().fetch(lastBuildingId))
  watch(
    () => useCurrentBuilding().data.id,
    (id, before) => {
      if (id && before) void useCurrentFeatures().fetchAnew()
    },
  )
}

/** Moves the user to another building. Settles when the server has said where they are now. */
export async function setCurrentBuilding(buildingId: Id): Promise<void> {
  await buildingApi.set(buildingId)
  void useCurrentFeatures().fetchAnew()
  await useWhereami().fetch()
}

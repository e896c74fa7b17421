import { watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { emit, on } from '../../base/events'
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
      if (id && before) void useCurrentFeatures().refetch()
    },
  )
}

export function trackBuildingChanged({ fromBuilding = '', toBuilding }: { fromBuilding?: string; toBuilding: string }) {
  if (!toBuilding || toBuilding === fromBuilding) return
  trackEvent('Building changed', { 'Building changed from': fromBuilding, 'Building changed to': toBuilding })
}

/** Moves the user to another building. Settles when the server has said where they are now. */
export async function setCurrentBuilding(buildingId: Id): Promise<void> {
  const fromBuilding = useCurrentBuilding().data.id
  await buildingApi.set(buildingId)
  trackBuildingChanged({ fromBuilding, toBuilding: buildingId })
  void useCurrentFeatures().refetch()
  const whereami = useWhereami()
  await whereami.fetch()
  // Their zone stayed behind in the old building.
  if (buildingId !== fromBuilding && !whereami.lastZoneId) emit('statusAPIPoller.clearLocation')
}

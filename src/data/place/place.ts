import { watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { emit, on } from '../../base/events'
import type { Id } from '../../base/records/common'
import { useCurrentFeatures } from '../features/current-features-store'
import { buildingApi } from './building-api'
import { useCurrentBuilding } from './current-building-store'
import { useWhereami } from './whereami-store'

declare module '../../base/events' {
  interface Events {
    /** The server has accepted a change of building. */
    'currentBuilding.changed': undefined
  }
}

/** Loads the settings of the building that whereami reports, and refetches the features when the building changes. */
export function followPlace() {
  on('whereami.answered', ({ lastBuildingId }) => void useCurrentBuilding().fetch(lastBuildingId))
  watch(
    () => useCurrentBuilding().own.id,
    (id, before) => {
      if (id && before) void useCurrentFeatures().refetch()
    },
  )
}

export function trackBuildingChanged({ fromBuilding = '', toBuilding }: { fromBuilding?: string; toBuilding: string }) {
  if (!toBuilding || toBuilding === fromBuilding) return
  trackEvent('Building changed', { 'Building changed from': fromBuilding, 'Building changed to': toBuilding })
}

/** Moves the user to another building. Resolves once their location has been refetched. */
export async function setCurrentBuilding(buildingId: Id): Promise<void> {
  const whereami = useWhereami()
  const fromBuilding = whereami.lastBuildingId
  await buildingApi.set(buildingId)
  emit('currentBuilding.changed')
  trackBuildingChanged({ fromBuilding, toBuilding: buildingId })
  void useCurrentFeatures().refetch()
  await whereami.fetch()
  // The user's previous zone belongs to the old building.
  if (buildingId !== fromBuilding && !whereami.lastZoneId) emit('statusAPIPoller.clearLocation')
}

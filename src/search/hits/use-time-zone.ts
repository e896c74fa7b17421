import { computed, watch } from 'vue'
import type { Id } from '../../base/records/common'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useTimeZones } from '../../data/place/time-zones-store'

/** The time zone of a hit's building. Falls back to the current building's until it is known. */
export function useTimeZone(getBuildingId: () => Id | undefined) {
  const timeZones = useTimeZones()
  const current = useCurrentBuilding()
  const otherBuildingId = computed(() => (getBuildingId() === current.data.id ? undefined : getBuildingId()))
  watch(otherBuildingId, id => id && timeZones.fetch(id), { immediate: true })
  return computed(() => timeZones.find(otherBuildingId.value ?? '') ?? current.tz)
}

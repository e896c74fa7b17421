import { computed, watch } from 'vue'
import type { Id } from '../../base/records/common'
import type { DeskRules } from '../../data/place/building-time'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useOtherBuildings, type RoomRules } from '../../data/place/other-buildings-store'

/** The time zone and booking rules of a hit's building. Falls back to the current building's until they are known. */
export function useHitBuilding(getBuildingId: () => Id | undefined) {
  const others = useOtherBuildings()
  const current = useCurrentBuilding()
  const otherBuildingId = computed(() => (getBuildingId() === current.data.id ? undefined : getBuildingId()))
  watch(otherBuildingId, id => id && others.fetch(id), { immediate: true })
  return computed(
    (): RoomRules & DeskRules => others.find(otherBuildingId.value ?? '') ?? { ...current.data, tz: current.tz },
  )
}

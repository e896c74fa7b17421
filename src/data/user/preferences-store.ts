import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import type { Id } from '../../base/records/common'
import type { Preferences } from '../../base/records/people'

/** What the user tells coworkers about themselves, and the neighborhoods that they chose to see. */
export const usePreferences = defineStore('preferences', () => {
  const data = shallowRef<Readonly<Preferences>>({
    weeklyPreference: [],
    workspaceShared: null,
    ehsResponder: null,
    firstAidAssistant: null,
    selectedNeighborhood: null,
  })
  /** Until the server has told them, nothing may be sent back. */
  const loaded = ref(false)
  const early: [buildingId: Id, floorId: Id, neighborhoods: Id[]][] = []

  function change(changes: Partial<Preferences>) {
    data.value = { ...data.value, ...changes }
  }

  /** What the user chose before the first answer stays. */
  function replace(reply: Partial<Preferences>) {
    change(reply)
    loaded.value = true
    for (const choice of early.splice(0)) setSelectedNeighborhood(...choice)
  }

  function setSelectedNeighborhood(buildingId: Id, floorId: Id, neighborhoods: Id[]) {
    if (!loaded.value) early.push([buildingId, floorId, neighborhoods])
    const { selectedNeighborhood } = data.value
    const floors = { ...selectedNeighborhood?.[buildingId], [floorId]: neighborhoods }
    change({ selectedNeighborhood: { ...selectedNeighborhood, [buildingId]: floors } })
  }

  return {
    data,
    loaded,
    replace,
    change,
    setSelectedNeighborhood,
    getSelectedNeighborhoods: (buildingId: Id, floorId: Id): Id[] | undefined =>
      data.value.selectedNeighborhood?.[buildingId]?.[floorId],
  }
})

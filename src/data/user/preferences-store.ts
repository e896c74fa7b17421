import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import type { Id } from '../../base/records/common'
import type { Preferences } from '../../base/records/people'

/** The user's preferences: what they share with coworkers, and which neighborhoods they chose to see. */
export const usePreferences = defineStore('preferences', () => {
  const data = shallowRef<Readonly<Preferences>>({
    weeklyPreference: [],
    workspaceShared: null,
    ehsResponder: null,
    firstAidAssistant: null,
    selectedNeighborhood: null,
  })
  /** False until the first response. Saving before then would overwrite the server's values with defaults. */
  const loaded = ref(false)
  const earlyChoices: [buildingId: Id, floorId: Id, neighborhoods: Id[]][] = []

  function change(changes: Partial<Preferences>) {
    data.value = { ...data.value, ...changes }
  }

  /** Neighborhood choices made before the first response are reapplied on top of it. */
  function replace(reply: Partial<Preferences>) {
    change(reply)
    loaded.value = true
    for (const choice of earlyChoices.splice(0)) setSelectedNeighborhood(...choice)
  }

  function setSelectedNeighborhood(buildingId: Id, floorId: Id, neighborhoods: Id[]) {
    if (!loaded.value) earlyChoices.push([buildingId, floorId, neighborhoods])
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

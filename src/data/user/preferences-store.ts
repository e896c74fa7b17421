import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { Id } from '../../base/records/common'
import type { Preferences } from '../../base/records/people'

type NeighborhoodChoice = [buildingId: Id, floorId: Id, neighborhoods: Id[]]

/** The user's preferences: what they share with coworkers, and which neighborhoods they chose to see. */
export const usePreferences = defineStore('preferences', () => {
  const data = shallowRef<Readonly<Preferences>>({
    weeklyPreference: [],
    workspaceShared: null,
    ehsResponder: null,
    firstAidAssistant: null,
    selectedNeighborhood: null,
  })
  /** Neighborhood choices that the server has not accepted yet. */
  const unsavedChoices = shallowRef<readonly NeighborhoodChoice[]>([])

  function change(changes: Partial<Preferences>) {
    data.value = { ...data.value, ...changes }
  }

  /** Unsaved neighborhood choices are reapplied on top of the response. */
  function replace(reply: Partial<Preferences>) {
    change(reply)
    for (const choice of unsavedChoices.value) applyChoice(...choice)
  }

  function setSelectedNeighborhood(...choice: NeighborhoodChoice) {
    unsavedChoices.value = [...unsavedChoices.value, choice]
    applyChoice(...choice)
  }

  function applyChoice(...[buildingId, floorId, neighborhoods]: NeighborhoodChoice) {
    const { selectedNeighborhood } = data.value
    const floors = { ...selectedNeighborhood?.[buildingId], [floorId]: neighborhoods }
    change({ selectedNeighborhood: { ...selectedNeighborhood, [buildingId]: floors } })
  }

  return {
    data,
    unsavedChoices,
    replace,
    change,
    setSelectedNeighborhood,
    getSelectedNeighborhoods: (buildingId: Id, floorId: Id): Id[] | undefined =>
      data.value.selectedNeighborhood?.[buildingId]?.[floorId],
  }
})

import { defineStore } from 'pinia'
import { computed, ref, shallowReactive } from 'vue'
import type { Id, Ms } from '../../base/records/common'
import type { Neighborhood } from '../../base/records/map'
import { toCssColor } from './neighborhood-color'
import { neighborhoodsApi, type NeighborhoodAvailability } from './neighborhoods-api'

interface SearchFilters {
  /** "YYYY-MM-DD" in the building's time zone. */
  date: string | null
  /** Unix seconds, as text. */
  time: string | null
}

interface FloorAddress {
  buildingShortname: string
  floor: { id: Id; name: string }
}

/** The neighborhoods of each floor, and how many of their rooms and desks are available. */
export const useNeighborhoods = defineStore('neighborhoods', () => {
  /** By floor id. Each `color` is a CSS colour or empty. */
  const floors = shallowReactive(new Map<Id, readonly Neighborhood[]>())
  const availability = shallowReactive(new Map<Id, NeighborhoodAvailability>())
  const futureAvailability = shallowReactive(new Map<Id, NeighborhoodAvailability>())
  /** The newest availability request in flight, by neighborhood id. */
  const availabilityRequests = shallowReactive(new Map<Id, Promise<unknown>>())
  const floorRequests = new Map<Id, Promise<readonly Neighborhood[]>>()
  const searchFilters = ref<SearchFilters>({ date: null, time: null })

  /** Requests each floor only once. A failed request rejects and is repeated by the next call. */
  function fetchFloor(address: FloorAddress): Promise<readonly Neighborhood[]> {
    const request = floorRequests.get(address.floor.id) ?? requestFloor(address)
    floorRequests.set(address.floor.id, request)
    return request
  }

  async function requestFloor({ buildingShortname, floor }: FloorAddress) {
    try {
      const response = await neighborhoodsApi.getFloor(buildingShortname, floor.name)
      const list = response.map(neighborhood => ({ ...neighborhood, color: toCssColor(neighborhood.color) }))
      floors.set(floor.id, list)
      return list
    } catch (error) {
      floorRequests.delete(floor.id)
      throw error
    }
  }

  /** `time` defaults to now. A stale response is returned but not stored. */
  async function fetchAvailability(id: Id, time?: Ms): Promise<NeighborhoodAvailability> {
    const request = neighborhoodsApi.getAvailability(id, time)
    const isNewest = () => availabilityRequests.get(id) === request
    const target = time ? futureAvailability : availability
    availabilityRequests.set(id, request)
    try {
      const response = await request
      if (isNewest()) target.set(id, response)
      return response
    } finally {
      if (isNewest()) availabilityRequests.delete(id)
    }
  }

  const fetchAllOnFloor = (floorId: Id, time?: Ms) =>
    Promise.all((floors.get(floorId) ?? []).map(({ id }) => fetchAvailability(id, time)))

  return {
    availability,
    futureAvailability,
    searchFilters,
    showFutureAvailability: computed(() => searchFilters.value.time !== null),
    hasFloor: (floorId: Id) => floors.has(floorId),
    nbhdsOnFloor: (floorId: Id) => floors.get(floorId),
    neighborhoodByFloorAndId: (floorId: Id, id: Id) => floors.get(floorId)?.find(entry => entry.id === id),
    isNbhdLoading: (id: Id) => availabilityRequests.has(id),
    fetchFloor,
    fetchAvailability,
    fetchFloorAvailability: ({ floorId }: { floorId: Id }) => fetchAllOnFloor(floorId),
    fetchFloorFutureAvailability: ({ floorId, time }: { floorId: Id; time: Ms }) => fetchAllOnFloor(floorId, time),
    updateSearchFilters(changes: Partial<SearchFilters>) {
      searchFilters.value = { ...searchFilters.value, ...changes }
    },
  }
})

import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import type { Id, Ms } from '../../base/records/common'
import { bookableZonesApi, type ZoneSchedule } from './bookable-zones-api'

/** The newest response about a building's bookable zones. Read it through `useBookableZones`. */
export const useBookSpot = defineStore('bookSpot', () => {
  const stored = shallowRef<{ buildingId: Id; schedule: ZoneSchedule; requestId: number; fetchedAt: Ms }>()
  /** Whether the newest request has failed. An earlier response stays in place. */
  const hasFailed = ref(false)
  let newestRequestId = 0

  /** Never rejects. A response that is older than the stored one is dropped. */
  async function fetch(buildingId: Id): Promise<void> {
    const requestId = ++newestRequestId
    hasFailed.value = false
    try {
      const schedule = await bookableZonesApi.list(buildingId)
      if (requestId > (stored.value?.requestId ?? 0))
        stored.value = { buildingId, schedule, requestId, fetchedAt: Date.now() }
    } catch {
      if (requestId === newestRequestId) hasFailed.value = true
    }
  }

  return { stored, hasFailed, fetch }
})

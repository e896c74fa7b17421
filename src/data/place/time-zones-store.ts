import { defineStore } from 'pinia'
import { shallowReactive } from 'vue'
import type { Id } from '../../base/records/common'
import { knownTimeZone } from '../../base/time/time-zone'
import { buildingApi } from './building-api'

/** The time zones of buildings, for lists that mix places of several buildings. */
export const useTimeZones = defineStore('timeZones', () => {
  const zones = shallowReactive(new Map<Id, string>())
  const requested = new Set<Id>()

  return {
    /** Undefined until `fetch` has succeeded. */
    find: (buildingId: Id) => zones.get(buildingId),
    /** Requests each building once. Never rejects; the next call repeats a failed request. */
    async fetch(buildingId: Id) {
      if (requested.has(buildingId)) return
      requested.add(buildingId)
      const record = await buildingApi.fetch(buildingId).catch(() => null)
      if (record) zones.set(buildingId, knownTimeZone(record.tz ?? ''))
      else requested.delete(buildingId)
    },
  }
})

import { defineStore } from 'pinia'
import { reactive } from 'vue'
import type { Id } from '../../../base/records/common'

export type BookableKind = 'rooms' | 'desks'
type CheckResult = 'some' | 'none' | 'failed'

/**
 * Whether a building has bookable rooms or desks. Cached per building, so a stale response cannot affect another one.
 */
export const useBookableBuildings = defineStore('bookableBuildings', () => {
  const results = reactive(new Map<string, CheckResult>())
  return {
    /** Undefined until the first check has ended. */
    get: (kind: BookableKind, buildingId: Id) => results.get(`${kind} ${buildingId}`),
    set: (kind: BookableKind, buildingId: Id, result: CheckResult) => void results.set(`${kind} ${buildingId}`, result),
  }
})

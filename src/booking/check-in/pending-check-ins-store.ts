import { defineStore } from 'pinia'
import { reactive } from 'vue'

/** The ids of check-ins whose request is in flight. Shared, because several buttons can trigger the same check-in. */
export const usePendingCheckIns = defineStore('pendingCheckIns', () => ({ ids: reactive(new Set<string>()) }))

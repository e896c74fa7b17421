import { defineStore } from 'pinia'
import { reactive } from 'vue'

/** The ids of the check-ins in flight. Shared, because the reminder, a list row and a page can offer the same one. */
export const usePendingCheckIns = defineStore('pendingCheckIns', () => ({ ids: reactive(new Set<string>()) }))

import { defineStore } from 'pinia'
import { ref } from 'vue'

/** What the user's building offers for indoor positioning. Written by `IndoorPosition`, so only on phones. */
export const useIndoorPosition = defineStore('indoorPosition', () => ({
  /** Undefined until the building's data has loaded. */
  isBeaconsAvailable: ref<boolean>(),
  /** "INFSOFT", "SIGNIFY" or "POINTR". */
  provider: ref<string | null>(null),
}))

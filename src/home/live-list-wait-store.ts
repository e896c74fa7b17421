import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Outlives the home page, so that without a live connection the next visit does not wait again. */
export const useLiveListWait = defineStore('liveListWait', () => ({
  hasTimedOut: ref(false),
  /** For the greeting's link, which waits for other lists than the location card. */
  hasWorkspaceTimedOut: ref(false),
}))

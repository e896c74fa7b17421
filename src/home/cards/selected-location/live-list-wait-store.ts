import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Outlives the location card, so that without a live connection the next visit does not wait again. */
export const useLiveListWait = defineStore('liveListWait', () => ({ hasTimedOut: ref(false) }))

import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { staticURL } from '../../base/settings'

/** What the app knows about itself and its surroundings. */
export const useApp = defineStore('app', () => {
  const serverURL = ref('')
  const isMobileApp = ref(false)
  /** A device manager named the user: the app wears the look of that customer. */
  const customerEdition = ref(false)
  const onLine = ref(navigator.onLine)
  const touchEnabled = 'ontouchstart' in window || navigator.maxTouchPoints > 0
  const getSiteURL = computed(() => (isMobileApp.value ? serverURL.value : location.hostname))

  return {
    staticURL,
    touchEnabled,
    serverURL,
    isMobileApp,
    customerEdition,
    onLine,
    getSiteURL,
    updateServerURL: (address: string) => (serverURL.value = address),
    updateIsMobileApp: (flag: boolean) => (isMobileApp.value = flag),
    updateOnLine: () => (onLine.value = navigator.onLine),
  }
})

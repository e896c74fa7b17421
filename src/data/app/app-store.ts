import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { usePhone } from '../../base/phone'

/** App-wide environment state: server URL, edition, connectivity and touch support. */
export const useApp = defineStore('app', () => {
  const serverURL = ref('')
  /** True when device management supplied the user's identity. The app then uses that customer's branding. */
  const customerEdition = ref(false)
  const onLine = ref(navigator.onLine)
  const touchEnabled = 'ontouchstart' in window || navigator.maxTouchPoints > 0
  const getSiteURL = computed(() => (usePhone().isMobileApp ? serverURL.value : location.hostname))

  return {
    touchEnabled,
    serverURL,
    customerEdition,
    onLine,
    getSiteURL,
    updateServerURL: (address: string) => (serverURL.value = address),
    updateOnLine: () => (onLine.value = navigator.onLine),
  }
})

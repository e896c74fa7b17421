import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { usePhone } from '../../base/phone'

/** What the app knows about itself and its surroundings. */
export const useApp = defineStore('app', () => {
  const serverURL = ref('')
  /** A device manager named the user: the app wears the look of that customer. */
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

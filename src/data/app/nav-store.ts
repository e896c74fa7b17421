import { defineStore } from 'pinia'
import { ref } from 'vue'

/** The direction of the current page transition. */
export const useNav = defineStore('nav', () => {
  const goingBack = ref(false)
  return { goingBack, setGoingBack: (flag: boolean) => (goingBack.value = flag) }
})

import { defineStore } from 'pinia'
import { ref } from 'vue'

/** The way in which the running change of page goes. */
export const useNav = defineStore('nav', () => {
  const goingBack = ref(false)
  return { goingBack, setGoingBack: (flag: boolean) => (goingBack.value = flag) }
})

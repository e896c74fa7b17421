import { defineStore } from 'pinia'
import { ref } from 'vue'

/** How far the page's content is scrolled, in pixels. */
export const useMainScroll = defineStore('mainScroll', () => {
  const scrollTop = ref(0)
  return { scrollTop, scroll: (offset: number) => (scrollTop.value = offset) }
})

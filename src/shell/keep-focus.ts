import { watch, type WatchSource } from 'vue'

/** When what had the focus has given way to something else, that takes it: nobody at the keyboard begins anew. */
export function keepFocus(change: WatchSource, successor: () => HTMLElement | null | undefined) {
  watch(change, () => document.activeElement === document.body && successor()?.focus(), { flush: 'post' })
}

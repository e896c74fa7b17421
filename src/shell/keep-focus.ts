import { watch, type WatchSource } from 'vue'

/** If `change` removes the focused element, focuses `successor`, so that keyboard users keep their position. */
export function keepFocus(change: WatchSource, successor: () => HTMLElement | null | undefined) {
  watch(change, () => document.activeElement === document.body && successor()?.focus(), { flush: 'post' })
}

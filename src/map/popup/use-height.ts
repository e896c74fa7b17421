import { ref, watch, type Ref } from 'vue'

/** An element's current height in pixels; 0 until it has been laid out. */
export function useHeight(element: Readonly<Ref<HTMLElement | null>>): Readonly<Ref<number>> {
  const height = ref(0)
  watch(element, (target, _, onCleanup) => {
    if (!target) return
    const observer = new ResizeObserver(() => (height.value = target.offsetHeight))
    observer.observe(target)
    onCleanup(() => observer.disconnect())
  })
  return height
}

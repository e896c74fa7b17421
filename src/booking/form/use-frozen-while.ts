import { computed, type ComputedRef, type Ref } from 'vue'

/** A computed that keeps its last value while `isFrozen` is true, so that a form ignores the booking it is creating. */
export function useFrozenWhile<T>(isFrozen: Readonly<Ref<boolean>>, getter: () => T): ComputedRef<T> {
  return computed(previous => (isFrozen.value && previous !== undefined ? previous : getter()))
}

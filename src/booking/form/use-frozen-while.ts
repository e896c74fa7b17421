import { computed, type ComputedRef, type Ref } from 'vue'

/** Follows `getter`, but keeps its last value while frozen, so that a form does not react to its own new booking. */
export function useFrozenWhile<T>(isFrozen: Readonly<Ref<boolean>>, getter: () => T): ComputedRef<T> {
  return computed(previous => (isFrozen.value && previous !== undefined ? previous : getter()))
}

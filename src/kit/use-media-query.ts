import { onScopeDispose, ref, type Ref } from 'vue'

/** Whether the window currently matches a CSS media query. */
export function useMediaQuery(media: string): Readonly<Ref<boolean>> {
  const query = window.matchMedia(media)
  const matches = ref(query.matches)
  const update = () => (matches.value = query.matches)
  query.addEventListener('change', update)
  onScopeDispose(() => query.removeEventListener('change', update))
  return matches
}

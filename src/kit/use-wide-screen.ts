import { onScopeDispose, ref, type Ref } from 'vue'
import { breakpoints } from './breakpoints'

/** Whether the window is wide enough for the full header and for the tabs beside the page. */
export function useWideScreen(): Readonly<Ref<boolean>> {
  const query = window.matchMedia(`(min-width: ${breakpoints.small}px)`)
  const isWide = ref(query.matches)
  const update = () => (isWide.value = query.matches)
  query.addEventListener('change', update)
  onScopeDispose(() => query.removeEventListener('change', update))
  return isWide
}

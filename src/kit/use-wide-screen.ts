import { onScopeDispose, ref, type Ref } from 'vue'
import { breakpoints } from './breakpoints'

/** There is room for the logo and every menu in the header, and for the tabs beside the page. */
export function useWideScreen(): Readonly<Ref<boolean>> {
  const query = window.matchMedia(`(min-width: ${breakpoints.small}px)`)
  const isWide = ref(query.matches)
  const follow = () => (isWide.value = query.matches)
  query.addEventListener('change', follow)
  onScopeDispose(() => query.removeEventListener('change', follow))
  return isWide
}

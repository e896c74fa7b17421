import { onScopeDispose } from 'vue'

/** Returns a check for the end of an asynchronous flow: the user may be on another page by then. */
export function useIsMounted(): () => boolean {
  let isMounted = true
  onScopeDispose(() => (isMounted = false))
  return () => isMounted
}

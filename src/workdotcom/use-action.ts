import { onScopeDispose, readonly, ref } from 'vue'
import { showErrorToast } from '../kit/toasts/error-toast'

/** Runs a component's write requests, one at a time. A failure shows the error toast. */
export function useAction() {
  const loading = ref(false)
  let isMounted = true
  onScopeDispose(() => (isMounted = false))

  /** Never rejects. `onSuccess` is skipped if the user has left meanwhile. */
  async function run(send: () => Promise<unknown>, onSuccess?: () => unknown) {
    if (loading.value) return
    loading.value = true
    try {
      await send()
      if (isMounted) await onSuccess?.()
    } catch {
      showErrorToast()
    } finally {
      loading.value = false
    }
  }

  return { loading: readonly(loading), run }
}

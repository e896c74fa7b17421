import { readonly, ref } from 'vue'
import { UnknownOutcomeError } from '../base/request-outcome'
import { showErrorToast, showUnknownOutcomeToast } from './toasts/error-toast'
import { useIsMounted } from './use-is-mounted'

/** The state of a control that runs one flow at a time. The flow reports its own failures. */
export function usePendingAction() {
  const isPending = ref(false)

  /** Resolves with the flow's result. A call made before the previous flow has ended is ignored. */
  async function run<Result>(flow: () => Promise<Result>): Promise<Result | undefined> {
    if (isPending.value) return undefined
    isPending.value = true
    try {
      return await flow()
    } finally {
      isPending.value = false
    }
  }

  return { isPending: readonly(isPending), run }
}

/** Like `usePendingAction`, but a failure shows a general error toast. */
export function useAction() {
  const pending = usePendingAction()
  const isMounted = useIsMounted()

  /** Never rejects. `onSuccess` is skipped if the component is gone by then. */
  async function run(action: () => Promise<unknown>, onSuccess?: () => unknown) {
    try {
      await pending.run(async () => {
        await action()
        if (isMounted()) await onSuccess?.()
      })
    } catch (error) {
      console.warn(error)
      if (error instanceof UnknownOutcomeError) showUnknownOutcomeToast()
      else showErrorToast()
    }
  }

  return { isPending: pending.isPending, run }
}

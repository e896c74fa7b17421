import { computed, effectScope, onScopeDispose, readonly, ref, watch, type ComputedRef, type Ref } from 'vue'
import { StreamError } from '../../data/stream/messages'

interface BookingRequest<Response> {
  request: () => Promise<Response>
  /** Whether the user's own live data show the request's result. Ignored if it is true before the request is sent. */
  isApplied: () => boolean
  /** `response` is undefined if the live data showed the result first. */
  onSuccess?: (response: Response | undefined) => void
  /** `failure` is empty if the server gave no reason, as after a timeout. */
  onFailure: (failure: StreamError['responseMap']) => void
}

/**
 * Sends a request once and resolves with whether the server accepted it. A broken connection loses the response, but
 * the subscriptions recover within seconds, so their data count as a response too.
 */
export async function sendBookingRequest<Response>(action: BookingRequest<Response>): Promise<boolean> {
  // Detached, so that the outcome is still reported after the user has left the page.
  const scope = effectScope(true)
  const applied = new Promise<undefined>(resolve => {
    if (!action.isApplied()) scope.run(() => watch(action.isApplied, () => resolve(undefined)))
  })
  let response: Response | undefined
  try {
    response = await Promise.race([action.request(), applied])
  } catch (error) {
    action.onFailure(error instanceof StreamError ? error.responseMap : {})
    return false
  } finally {
    scope.stop()
  }
  action.onSuccess?.(response)
  return true
}

/** The state of a button that books, changes, cancels or checks in. */
export function useBookingAction() {
  const isPending = ref(false)
  let isMounted = true
  onScopeDispose(() => (isMounted = false))

  /** Runs a flow with all its prompts and requests. Calls made before the flow has ended are ignored. */
  async function run(flow: () => Promise<unknown>): Promise<void> {
    if (isPending.value) return
    isPending.value = true
    try {
      await flow()
    } finally {
      isPending.value = false
    }
  }

  return {
    isPending: readonly(isPending),
    run,
    /** Check before navigating at the end of a flow: the user may be on another page by then. */
    isMounted: () => isMounted,
  }
}

/** Follows `getter`, but keeps its last value while frozen, so that a form does not react to its own new booking. */
export function useFrozenWhile<T>(isFrozen: Readonly<Ref<boolean>>, getter: () => T): ComputedRef<T> {
  return computed(previous => (isFrozen.value && previous !== undefined ? previous : getter()))
}

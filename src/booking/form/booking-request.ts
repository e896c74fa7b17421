import { effectScope, watch } from 'vue'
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
 * Sends a request once and resolves with whether the server accepted it. A dropped connection loses the response, but
 * the subscriptions recover within seconds, so seeing the change in the live data also counts as success.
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

import { effectScope, watch } from 'vue'
import { findOutcome } from '../../base/request-outcome'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { SESSION_ENDED, StreamError } from '../../data/stream/messages'
import { showUnknownOutcomeToast } from '../../kit/toasts/error-toast'

interface BookingRequest<Response> {
  request: () => Promise<Response>
  /**
   * Whether the user's own live data show the request's result; undefined if they never show it. A result that is there
   * before the request is sent does not count.
   */
  isApplied: () => boolean | undefined
  /** Fetches the data of `isApplied` again. Defaults to the user's bookings. */
  refresh?: () => Promise<void>
  /** The server refuses to cancel a booking that is already gone. That counts as success. */
  isCancellation?: boolean
  /** `response` is undefined if the live data showed the result first. */
  onSuccess?: (response: Response | undefined) => void
  /** `failure` is empty if the server gave no reason. */
  onFailure: (failure: StreamError['responseMap']) => unknown
  /** Reports that the server may or may not have done it. */
  onUnknown?: () => void
}

/**
 * Sends a request once and resolves with whether the server accepted it. A dropped connection loses the response, but
 * the subscriptions recover within seconds, so seeing the change in the live data also counts as success.
 */
export async function sendBookingRequest<Response>(action: BookingRequest<Response>): Promise<boolean> {
  // Detached, so that the outcome is still reported after the user has left the page.
  const scope = effectScope(true)
  const applied = new Promise<undefined>(resolve => {
    if (!action.isApplied()) scope.run(() => watch(action.isApplied, isApplied => isApplied && resolve(undefined)))
  })
  let response: Response | undefined
  try {
    response = await Promise.race([action.request(), applied])
  } catch (error) {
    const rejection = error instanceof StreamError && error.isRejection ? error.responseMap : undefined
    // After the session has ended, the refreshed data could be those of the next user.
    const isSessionOver = error instanceof StreamError && error.message === SESSION_ENDED
    const isDone = async () => {
      if (isSessionOver) return undefined
      await (action.refresh ?? useUserReservationsSubscription().refresh)()
      return action.isApplied()
    }
    const outcome = await findOutcome(rejection ? 'refusal' : 'none', { isDone, isCancellation: action.isCancellation })
    if (outcome === 'unknown') (action.onUnknown ?? showUnknownOutcomeToast)()
    if (outcome === 'failed') await action.onFailure(rejection ?? {})
    if (outcome !== 'done') return false
  } finally {
    scope.stop()
  }
  action.onSuccess?.(response)
  return true
}

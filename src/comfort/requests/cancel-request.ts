/*
 * Cancels a request in two steps: one function prompts the user, the other posts the cancellation
 * and brings the status up to date.
 */
import type { StatusAPIPoller } from '../../data/status/status-api-poller'
import { openDialog } from '../../kit/modals/open-dialog'
import { startNewAction } from './conflict-prevention-service'
import { postToZone } from './zone-request'

/** Starts cancelling the zone's active heating or cooling request. The user is prompted only once. */
export async function startCancelling(statusAPIPoller: StatusAPIPoller) {
  const outcome = await startNewAction('cancel', statusAPIPoller.getLocationInfo())
  if (outcome === 'declined') return
  await openDialog('cancelRequestModal', { isConfirmed: outcome === 'confirmed' }, { closeWithPage: true })
}

/** Returns whether the server accepted the cancellation. */
export async function cancelRequest(statusAPIPoller: StatusAPIPoller): Promise<boolean> {
  const location = statusAPIPoller.getLocationInfo()
  if (!location.zoneIsValid) return false
  try {
    const reply = await postToZone(location, 'cancel')
    // The user may change zones during the request. A reply for za-1 must not overwrite the status
    // of za-2, so the current status is fetched instead, and the result is still true.
    const isStillThere = statusAPIPoller.getLocationInfo().zoneID === location.zoneID
    if (reply?.status && isStillThere) statusAPIPoller.applyStatus(reply)
    else void statusAPIPoller.checkStatus()
    return true
  } catch {
    void statusAPIPoller.checkStatus()
    return false
  }
}

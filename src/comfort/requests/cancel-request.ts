import { shallowRef } from 'vue'
import type { StatusAPIPoller } from '../../data/status/status-api-poller'
import { modalizer } from '../../kit/modals/modalizer'
import { startNewAction } from './conflict-prevention-service'
import { postToZone } from './zone-request'

type CancelState = 'confirm' | 'inflight' | 'done' | 'error'

/** What the dialog shows. */
export const cancelState = shallowRef<CancelState>('confirm')

/** Stops what the building does on somebody's request, after one question to the user. */
export async function startCancelling(statusAPIPoller: StatusAPIPoller) {
  const outcome = await startNewAction('cancel', statusAPIPoller.getLocationInfo())
  if (outcome === 'declined') return
  cancelState.value = 'confirm'
  if (outcome === 'confirmed') void cancelRequest(statusAPIPoller)
  modalizer('cancelRequestModal').open()
}

export async function cancelRequest(statusAPIPoller: StatusAPIPoller) {
  const location = statusAPIPoller.getLocationInfo()
  if (!location.zoneIsValid) return
  cancelState.value = 'inflight'
  try {
    const reply = (await postToZone(location, 'cancel')) as { status?: unknown } | undefined
    cancelState.value = 'done'
    const isStillThere = statusAPIPoller.getLocationInfo().zoneID === location.zoneID
    if (reply?.status && isStillThere) statusAPIPoller.processStatusResponse(reply)
    else void statusAPIPoller.checkStatus()
  } catch {
    cancelState.value = 'error'
    void statusAPIPoller.checkStatus()
  }
}

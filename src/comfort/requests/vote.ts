/*
 * Sends a temperature vote and keeps the shown status in step with it. After a possible conflict
 * prompt the vote is posted, an optimistic status is shown, and the reply or an error then
 * replaces it. The zone is compared again after the wait, so a late result does not touch the
 * status of a zone entered meanwhile.
 */
import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import type { HttpError } from '../../base/http'
import type { VoteKind } from '../../base/records/comfort'
import { t } from '../../base/translator'
import type { StatusAPIPoller } from '../../data/status/status-api-poller'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { startNewAction } from './conflict-prevention-service'
import { texts } from './texts'
import { postToZone } from './zone-request'

/**
 * Analytics values, kept apart from `texts`: "I Am Auralo" differs from the button's wording, and
 * rewording a button must not change what is reported.
 */
const voteRequestTypes: Record<VoteKind, string> = {
  toocold: 'Warm My Space',
  none: 'I Am Auralo',
  toohot: 'Cool My Space',
}
const TIMEOUT = 30_000

interface VoteContext {
  /** For analytics: whether the user is at their desk or at a favourite place. */
  locationType: () => string | undefined
  /** Whether the Temperature page, which shows a failure as the zone's status, is on screen. */
  isPageShown: () => boolean
}

/** Sends a temperature vote. The status is updated optimistically, before the server responds. */
export async function vote(
  kind: VoteKind,
  statusAPIPoller: StatusAPIPoller,
  { locationType, isPageShown }: VoteContext,
): Promise<void> {
  if ((await startNewAction(kind, statusAPIPoller.getLocationInfo())) === 'declined') return
  // Read again because the user may have changed zones while the dialog was open.
  const location = statusAPIPoller.getLocationInfo()
  if (!location.zoneIsValid) return

  const sentAt = Date.now()
  const track = (eventName: string, more: object) =>
    trackEvent(eventName, { 'Roundtrip Time': Date.now() - sentAt, 'Request Type': voteRequestTypes[kind], ...more })
  const { coordinates } = location
  const query = coordinates ? `?coord_x=${coordinates.x}&coord_y=${coordinates.y}` : ''
  emit('userRequest.made', { requestType: 'air' })
  // Not awaited yet, so that the optimistic status appears while the request is under way.
  const response = postToZone(location, 'complain', `${kind}/${query}`, TIMEOUT)
  statusAPIPoller.setComplaintStatus(location.feedbackOnly ? 'sending-feedback' : kind)

  const hasLeft = () => statusAPIPoller.getLocationInfo().zoneID !== location.zoneID
  let reply: Awaited<typeof response>
  try {
    reply = await response
  } catch (error) {
    // Other errors, such as a reply that cannot be parsed, may lack these members; null is then
    // tracked.
    const { status, statusText } = error as Partial<HttpError>
    track('Stream Request Errored', { 'Error code': status || null, 'Error text': statusText || null })
    // An error status is visible only on the page and in the same zone; otherwise a toast has to
    // tell the user.
    if (hasLeft() || !isPageShown()) showErrorToast('temperatureRequestFailed', t(texts.voteFailed))
    if (hasLeft()) return
    statusAPIPoller.setErrorStatus()
    // The vote may have reached the server despite the error; the status then contains a lockout.
    void statusAPIPoller.checkStatus({ keepsError: true })
    return
  }
  track('Stream Request', { 'Location Type': locationType() })
  if (hasLeft()) return
  statusAPIPoller.applyStatus(reply)
  if (kind === 'toohot' && !location.feedbackOnly) warnOfWeakCooling(statusAPIPoller)
}

function warnOfWeakCooling(statusAPIPoller: StatusAPIPoller) {
  // Relies on the reply having been applied first. A missing value counts as 0 and gives no
  // warning.
  if (!((statusAPIPoller.getZoneStatus().floatFailure ?? 0) > 0)) return
  const isNarrow = window.innerWidth <= 374
  emit('toast.showToast', {
    id: 'coolingCapacityExceededToast',
    title: t(texts.toastTitle),
    description: t(isNarrow ? texts.toastDescriptionOne : texts.toastDescriptionTwo),
    ephemeral: false,
    style: 'info',
    placement: 'bottom',
  })
}

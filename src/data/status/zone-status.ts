import type { Complaint, StatusReply } from '../../base/records/comfort'
import type { Sec } from '../../base/records/common'
import { ownMember } from '../../base/utils/object-utils'

/** The comfort status of the user's zone. */
export interface ZoneStatus {
  /** Selects the texts and animations that the temperature page shows. */
  statusDisplayKey: string
  voted: boolean
  complaintStatus: Complaint | undefined
  /** Above 0 the zone cannot cool as asked. */
  floatFailure: number
  /** Minutes until a conflict ends. */
  conflictExpire: number | undefined
  initiators: { is_you: boolean }[]
  userIsInitiator: boolean | undefined
  /** The zone acts only when a second person agrees. */
  buddyMode: boolean
  coolingOnly: boolean
  feedbackOnly: boolean
  /** How long a user is locked out after voting, in seconds. */
  defaultLockout: number
}

/** How long a failed request stays displayed after it has gone stale, in seconds. */
const FAILURE_DISPLAY_TIME = 180
const AFTER_HOURS_DISPLAY_TIME = 300

const coolingOnlyKeys: Record<string, string> = {
  toocold: 'toocold-non-cooling',
  hotblast: 'non-cooling',
  'pre-hotblast': 'pre-non-cooling',
  toocoldvote: 'non-coolingvote',
}
const feedbackOnlyKeys: Record<string, string> = {
  noblast_toocold: 'toocold-feedback',
  noblast_toohot: 'toohot-feedback',
  auralo: 'auralo-feedback',
}

/** Whole minutes, at least one. */
export function minutesUntil(target: Sec, now: Sec): number {
  return Math.max(1, Math.round((target - now) / 60))
}

export function toZoneStatus(reply: StatusReply): ZoneStatus {
  const [key, conflictEnds, voter] = reply.status
  const { location } = reply
  const complaint = reply.complaint_status ?? undefined
  const initiators = key.includes('vote') ? [voter ?? { is_you: false }] : (complaint?.initiators ?? [])
  const coolingOnly = location?.heat_works === false
  const feedbackOnly = location?.feedback_only ?? false
  return {
    statusDisplayKey:
      (coolingOnly && ownMember(coolingOnlyKeys, key)) ||
      (feedbackOnly && ownMember(feedbackOnlyKeys, key)) ||
      toDisplayKey(key, complaint, reply.server_time),
    voted: Boolean(reply.voted),
    complaintStatus: complaint,
    floatFailure: reply.float_failure,
    conflictExpire: key === 'conflict' && conflictEnds ? minutesUntil(conflictEnds, reply.server_time) : undefined,
    initiators,
    userIsInitiator: initiators.length ? initiators.some(({ is_you }) => is_you) : undefined,
    buddyMode: location?.buddy_mode ?? false,
    coolingOnly,
    feedbackOnly,
    defaultLockout: location ? location.lockout_duration : 600,
  }
}

function toDisplayKey(key: string, complaint: Complaint | undefined, now: Sec): string {
  if (key === 'off') {
    const submitted = complaint?.command?.submitted_at
    return submitted !== undefined && now - submitted <= AFTER_HOURS_DISPLAY_TIME ? 'afterhours' : 'default'
  }
  if (key !== 'default' || !complaint) return key
  const { status, method } = complaint
  if (status === 'failed' || status === 'timeout') {
    // Some servers write the times of the command into the complaint itself.
    const { submitted_at, max_staleness } = complaint.command ?? (complaint as NonNullable<Complaint['command']>)
    return now < submitted_at + max_staleness + FAILURE_DISPLAY_TIME ? status : key
  }
  if (status) return key
  return method === 'heat' ? 'toocold' : method === 'cool' ? 'toohot' : key
}

/** Whether the building is still processing a comfort request. */
export function isRequestPending({ status, complaint_status }: StatusReply): boolean {
  return status[0].startsWith('pre-') || (complaint_status != null && !complaint_status.status)
}

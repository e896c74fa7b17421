import type { StatusKey, StatusLocation, VoteKind } from '../../src/base/records/comfort'
import type { Id, Ms } from '../../src/base/records/common'
import { zones } from '../seed/locations'

type Abilities = Pick<StatusLocation, 'buddy_mode' | 'heat_works' | 'feedback_only' | 'disabled'>

/** One floor of Birch House shows every kind of air zone; all others are ordinary. */
const SPECIAL: Record<Id, Partial<Abilities>> = {
  'za-hq-3-2': { buddy_mode: true },
  'za-hq-3-3': { heat_works: false },
  'za-hq-3-4': { feedback_only: true },
  'za-hq-3-6': { disabled: true },
}
export const SWITCHED_OFF = 'za-hq-3-7'
/** Whenever somebody comes here, a colleague has just asked for cooler air. */
export const JUST_ASKED = 'za-hq-3-8'
export const CANNOT_COOL = 'za-hq-3-9'
const UNHEARD: Record<Id, 'failed' | 'timeout'> = { 'za-hq-3-10': 'failed', 'za-hq-3-11': 'timeout' }
export const BREAKS = 'za-hq-3-12'

export const abilitiesOf = (zoneId: Id | undefined): Abilities => ({
  buddy_mode: false,
  heat_works: true,
  feedback_only: zones.get(zoneId ?? '')?.zone.feedbackOnly ?? false,
  disabled: false,
  ...SPECIAL[zoneId ?? ''],
})

export interface Request {
  kind: VoteKind
  /** The people who wish it, by their full names. */
  by: string[]
  at: Ms
}

export interface Stage {
  /** Seconds since the request. */
  until: number
  status: StatusKey
  complaint?: 'pending' | 'done' | 'failed' | 'timeout'
}

/** Whether a vote changes nothing here but what the building learns. */
export const isFeedbackOnly = (zoneId: Id, kind: VoteKind) =>
  kind === 'none' || zoneId === SWITCHED_OFF || abilitiesOf(zoneId).feedback_only

/** What follows on a request, step by step. */
export function stagesOf(zoneId: Id, { kind, by }: Request): Stage[] {
  if (zoneId === SWITCHED_OFF) return [{ until: 600, status: 'off', complaint: 'done' }]
  if (kind === 'none') return [{ until: 60, status: 'auralo' }]
  const { feedback_only, buddy_mode } = abilitiesOf(zoneId)
  if (feedback_only) return [{ until: 60, status: `noblast_${kind}` }]
  if (buddy_mode && by.length < 2) return [{ until: 1200, status: `${kind}vote` }]
  const problem = UNHEARD[zoneId]
  const blast = kind === 'toohot' ? 'coldblast' : 'hotblast'
  return [
    { until: 20, status: problem ? 'default' : `pre-${blast}`, complaint: 'pending' },
    { until: 620, status: problem ? 'default' : blast, complaint: problem ?? 'done' },
  ]
}

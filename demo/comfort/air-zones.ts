import type { StatusKey, StatusLocation, VoteKind } from '../../src/base/records/comfort'
import type { Id, Ms } from '../../src/base/records/common'
import { zones } from '../seed/locations'

type Abilities = Pick<StatusLocation, 'buddy_mode' | 'heat_works' | 'feedback_only' | 'disabled'>

/** Floor 3 of Birch House has one air zone for each special case. All other zones use the defaults. */
const SPECIAL: Record<Id, Partial<Abilities>> = {
  'za-hq-3-2': { buddy_mode: true },
  'za-hq-3-3': { heat_works: false },
  'za-hq-3-4': { feedback_only: true },
  'za-hq-3-6': { disabled: true },
}
export const SWITCHED_OFF = 'za-hq-3-7'
/** This zone always has a colleague's recent "too hot" vote, to demonstrate conflicts. */
export const JUST_VOTED = 'za-hq-3-8'
export const CANNOT_COOL = 'za-hq-3-9'
const FAILURES: Record<Id, 'failed' | 'timeout'> = { 'za-hq-3-10': 'failed', 'za-hq-3-11': 'timeout' }
export const FAILING_ZONE = 'za-hq-3-12'

/** In °F. Birch House has a zone for each of the map's five temperature bands; Birch Tower has a warm east side. */
export const FIXED_TEMPERATURES: Record<Id, number> = {
  'za-hq-3-3': 67.4,
  'za-hq-3-2': 70.2,
  'za-hq-3-6': 72.5,
  [CANNOT_COOL]: 76.1,
  [SWITCHED_OFF]: 78.6,
  'za-tower-1-2': 78.2,
  'za-tower-1-8': 78.4,
  'za-tower-1-10': 76.3,
}

export const abilitiesOf = (zoneId: Id | undefined): Abilities => ({
  buddy_mode: false,
  heat_works: true,
  feedback_only: zones.get(zoneId ?? '')?.zone.feedbackOnly ?? false,
  disabled: false,
  ...SPECIAL[zoneId ?? ''],
})

export interface Request {
  kind: VoteKind
  /** The full names of the voters. */
  by: string[]
  at: Ms
}

export interface Stage {
  /** When the stage ends, in seconds since the request. */
  until: number
  status: StatusKey
  complaint?: 'pending' | 'done' | 'failed' | 'timeout'
}

/** Whether the vote is only recorded as feedback, without heating or cooling the zone. */
export const isFeedbackOnly = (zoneId: Id, kind: VoteKind) =>
  kind === 'none' || zoneId === SWITCHED_OFF || abilitiesOf(zoneId).feedback_only

/** The sequence of statuses that a zone goes through after a request. */
export function stagesOf(zoneId: Id, { kind, by }: Request): Stage[] {
  if (zoneId === SWITCHED_OFF) return [{ until: 600, status: 'off', complaint: 'done' }]
  if (kind === 'none') return [{ until: 60, status: 'auralo' }]
  const { feedback_only, buddy_mode } = abilitiesOf(zoneId)
  if (feedback_only) return [{ until: 60, status: `noblast_${kind}` }]
  if (buddy_mode && by.length < 2) return [{ until: 1200, status: `${kind}vote` }]
  const problem = FAILURES[zoneId]
  const blast = kind === 'toohot' ? 'coldblast' : 'hotblast'
  return [
    { until: 20, status: problem ? 'default' : `pre-${blast}`, complaint: 'pending' },
    { until: 620, status: problem ? 'default' : blast, complaint: problem ?? 'done' },
  ]
}

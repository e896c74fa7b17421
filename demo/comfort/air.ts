import type { Complaint, StatusKey, StatusReply, VoteKind } from '../../src/base/records/comfort'
import type { Id, Ms } from '../../src/base/records/common'
import { seededRandom } from '../seed/seeded-random'
import { MINUTE } from '../seed/days'
import type { World } from '../world'
import {
  FIXED_TEMPERATURES,
  abilitiesOf,
  CANNOT_COOL,
  isFeedbackOnly,
  JUST_VOTED,
  stagesOf,
  SWITCHED_OFF,
  type Request,
  type Stage,
} from './air-zones'

export interface Vote {
  kind: VoteKind
  /** A person's full name. */
  by: string
  at: Ms
}

interface Zone {
  /** Newest first. */
  votes: Vote[]
  /** The current or most recent heating or cooling request. */
  request?: Request
  /** Feedback-only votes by voter name. Each affects only the status that its voter sees. */
  feedback: Map<string, Request>
  cancelledAt: Ms
  conflictEnds: Ms
  /** The temperature at the last vote or cancellation, from which the current temperature is computed. */
  before: { temperature: number; at: Ms }
}

type AirStatus = Pick<
  StatusReply,
  | 'status'
  | 'voted'
  | 'complaint_status'
  | 'float_failure'
  | 'lockout'
  | 'ambient_air'
  | 'temperatures'
  | 'conflict_causing_actions'
>

export const LOCKOUT = 10 * MINUTE
/** Both the window in which an opposite vote causes a conflict, and the duration of that conflict. */
const CONFLICT_WINDOW = 20 * MINUTE
const AIR: Partial<Record<StatusKey, StatusReply['ambient_air']>> = {
  off: 'off',
  coldblast: 'max-cooling',
  hotblast: 'heating',
}

const seconds = (time: Ms) => Math.floor(time / 1000)

/** Moves a temperature towards `to` by 0.1 degrees per elapsed minute. */
function drift(from: number, to: number, time: Ms): number {
  const step = Math.max(time, 0) / MINUTE / 10
  return from < to ? Math.min(from + step, to) : Math.max(from - step, to)
}

/** In °F, always the same for a zone: between 70 and 74 unless it is fixed. */
const restingTemperature = (seed: number, zoneId: Id) =>
  FIXED_TEMPERATURES[zoneId] ?? 70 + Math.round(seededRandom(zoneId, seed) * 40) / 10

/**
 * Simulates the temperature and votes of all air zones. The current state is computed from the clock, without timers.
 */
class Air {
  #zones = new Map<Id, Zone>()
  #lockouts = new Map<string, Ms>()

  constructor(private readonly world: World) {}

  vote(zoneId: Id, kind: VoteKind, by: string): void {
    const zone = this.#zone(zoneId)
    const now = this.world.clock.now()
    const opposed = this.#opposed(zoneId, zone, by)
    const running = this.#stage(zoneId, zone.request) && zone.request
    this.#lockouts.set(by, now + LOCKOUT)
    zone.votes = [{ kind, by, at: now }, ...zone.votes]
    if (isFeedbackOnly(zoneId, kind)) zone.feedback.set(by, { kind, by: [by], at: now })
    if (isFeedbackOnly(zoneId, kind) || now < zone.conflictEnds) return
    this.#end(zoneId, zone)
    if (opposed.includes(kind)) {
      zone.conflictEnds = now + CONFLICT_WINDOW
      return
    }
    const others = running?.kind === kind ? running.by.filter(name => name !== by) : []
    zone.request = { kind, by: [...others, by], at: now }
  }

  cancel(zoneId: Id): void {
    const zone = this.#zone(zoneId)
    this.#end(zoneId, zone)
    zone.cancelledAt = this.world.clock.now()
  }

  isLockedOut(name: string): boolean {
    return this.#lockoutOf(name) > 0
  }

  /** Newest first. */
  votesIn(zoneId: Id): readonly Vote[] {
    return this.#zone(zoneId).votes
  }

  temperature(zoneId: Id): number {
    return Math.round(this.#exactTemperature(zoneId, this.#zone(zoneId)) * 10) / 10
  }

  /** The zone's status as seen by the user with this full name. */
  statusFor(name: string, zoneId: Id): AirStatus {
    const zone = this.#zone(zoneId)
    const { conflictEnds } = zone
    const ownFeedback = zone.feedback.get(name)
    const request = this.#stage(zoneId, ownFeedback) ? ownFeedback : zone.request
    const stage = this.#stage(zoneId, request)
    const isInitiator = request?.by.includes(name) ?? false
    const key = stage?.status ?? (zoneId === SWITCHED_OFF ? 'off' : 'default')
    const inConflict = this.world.clock.now() < conflictEnds
    const air = AIR[key] ?? 'ventilation'
    return {
      status: inConflict
        ? ['conflict', seconds(conflictEnds)]
        : key.endsWith('vote')
          ? [key, null, { is_you: isInitiator }]
          : [key],
      voted: isInitiator && stage !== undefined,
      complaint_status: request && stage?.complaint ? toComplaint(request, stage.complaint, name) : null,
      float_failure: zoneId === CANNOT_COOL ? 1 : 0,
      lockout: this.#lockoutOf(name),
      ambient_air: air === 'heating' && !abilitiesOf(zoneId).heat_works ? 'non-cooling' : air,
      temperatures: { temperature: this.temperature(zoneId) },
      conflict_causing_actions: inConflict ? [] : this.#opposed(zoneId, zone, name),
    }
  }

  #zone(zoneId: Id): Zone {
    const now = this.world.clock.now()
    const zone = this.#zones.get(zoneId) ?? {
      votes: [],
      feedback: new Map<string, Request>(),
      cancelledAt: 0,
      conflictEnds: 0,
      before: { temperature: restingTemperature(this.world.seed, zoneId), at: now },
    }
    this.#zones.set(zoneId, zone)
    if (zoneId === JUST_VOTED && !zone.votes.some(({ at }) => now - at < CONFLICT_WINDOW)) {
      const by = 'Cem Fink'
      const vote = { kind: 'toohot' as const, at: now - 2 * MINUTE }
      this.#end(zoneId, zone)
      zone.votes = [{ ...vote, by }, ...zone.votes]
      zone.request = { ...vote, by: [by] }
    }
    return zone
  }

  #stage(zoneId: Id, request: Request | undefined): Stage | undefined {
    const passed = (this.world.clock.now() - (request?.at ?? 0)) / 1000
    return request && stagesOf(zoneId, request).find(({ until }) => passed < until)
  }

  /** The actions that would conflict with another user's recent vote. */
  #opposed(zoneId: Id, { votes, cancelledAt }: Zone, name: string): StatusReply['conflict_causing_actions'] {
    const since = Math.max(this.world.clock.now() - CONFLICT_WINDOW, cancelledAt)
    const recentVotes = votes.filter(({ kind, by, at }) => by !== name && at > since && !isFeedbackOnly(zoneId, kind))
    const opposed = new Set(recentVotes.map(({ kind }) => (kind === 'toohot' ? 'toocold' : 'toohot')))
    return opposed.size > 0 ? [...opposed, 'cancel'] : []
  }

  #lockoutOf(name: string): number {
    const end = this.#lockouts.get(name) ?? 0
    return end > this.world.clock.now() ? seconds(end) : 0
  }

  #end(zoneId: Id, zone: Zone): void {
    zone.before = { temperature: this.#exactTemperature(zoneId, zone), at: this.world.clock.now() }
    delete zone.request
  }

  /** The temperature moves in the requested direction during a blast of air, then drifts back to the resting value. */
  #exactTemperature(zoneId: Id, { request, before }: Zone): number {
    const now = this.world.clock.now()
    const resting = restingTemperature(this.world.seed, zoneId)
    const stages = request ? stagesOf(zoneId, request) : []
    const blast = stages.findIndex(({ status }) => status === 'coldblast' || status === 'hotblast')
    if (!request || blast < 0) return drift(before.temperature, resting, now - before.at)
    const [begins, ends] = [blast - 1, blast].map(stage => request.at + stages[stage]!.until * 1000) as [Ms, Ms]
    const goal = request.kind === 'toohot' ? -Infinity : Infinity
    const blown = drift(before.temperature, goal, Math.min(now, ends) - begins)
    return drift(blown, resting, now - ends)
  }
}

function toComplaint({ kind, by, at }: Request, state: NonNullable<Stage['complaint']>, name: string): Complaint {
  return {
    ...(state === 'pending' ? {} : { status: state }),
    ...(kind === 'none' ? {} : { method: kind === 'toohot' ? 'cool' : 'heat' }),
    command: { submitted_at: seconds(at), max_staleness: 60 },
    initiators: by.map(initiator => ({ is_you: initiator === name })),
  }
}

export const createAir = (world: World) => new Air(world)

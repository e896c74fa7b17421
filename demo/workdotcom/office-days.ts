import type { Id } from '../../src/base/records/common'
import type { AvailabilityRequest, Shift, ShiftOffer, ShiftPlan } from '../../src/base/records/workdotcom'
import { HOUR, MINUTE } from '../seed/days'
import type { World } from '../world'
import { availabilityFor, firstShifts, iso, plansAround, toShift } from './plans'

type Change = Record<string, unknown>

/** One user's Work.com state: sign-in, shifts, availability and surveys. */
class OfficeDays {
  isSignedIn: boolean
  /** Ids of the completed surveys. A shift's survey has the id of the shift. */
  readonly answered = new Set<string>()
  #plans: ReturnType<typeof plansAround>
  #shifts: ReturnType<typeof firstShifts>
  #availability: AvailabilityRequest[]

  constructor({ startedAt }: World, userName: string) {
    this.isSignedIn = userName === 'bo'
    this.#plans = plansAround(startedAt)
    this.#shifts = firstShifts(this.#plans, startedAt)
    this.#availability = this.#plans.filter(({ dueDate }) => dueDate).map(availabilityFor)
  }

  plans(surveyUrl: (of: Id) => string): ShiftPlan[] {
    const withSurvey = (shift: Shift): Shift => {
      const url = surveyUrl(shift.recordId)
      if (!shift.dayOfSurveyNeeded) return shift
      return { ...shift, dayOfSurveyUrl: url, isDayOfSurveyCompleted: this.answered.has(shift.recordId) }
    }
    return this.#plans.map(plan => ({
      ...plan,
      shifts: [...this.#shifts.values()].flatMap(({ planId, ...shift }) =>
        planId === plan.planId ? withSurvey(shift) : [],
      ),
    }))
  }

  availability(): AvailabilityRequest[] {
    return this.#availability
  }

  /** Finds free shifts in London and Berlin. Only start times from 07:00 to 12:59 UTC have results. */
  search(startDateTime: unknown): ShiftOffer[] {
    const start = Date.parse(String(startDateTime))
    const hour = new Date(start).getUTCHours()
    if (Number.isNaN(start) || hour < 7 || hour > 12) return []
    return this.#plans.slice(0, 2).map(({ planId, location }, i) => ({
      facilityPlanId: planId,
      location,
      ...(i === 0
        ? { arrivalWindowStartTime: iso(start - HOUR / 2), arrivalWindowEndTime: iso(start + HOUR / 2) }
        : {}),
      matchingShiftIds: Array.from(
        { length: 3 - i },
        (_, seat) => `sh-${planId.slice(3)}-${start / MINUTE}-${seat}`,
      ).filter(id => !this.#shifts.has(id)),
    }))
  }

  /** Accepts or declines a shift, or books a free one. */
  updateShift(planId: Id, { recordId, startTime, updateAcceptanceStatus }: Change): boolean {
    const plan = this.#plans.find(plan => plan.planId === planId)
    const id = String(recordId)
    const known = this.#shifts.get(id)
    const start = Date.parse(String(startTime))
    const acceptanceStatus = updateAcceptanceStatus === 'Accepted' ? 'Accepted' : 'Rejected'
    if (!plan || (!known && Number.isNaN(start))) return false
    this.#shifts.set(id, { ...(known ?? toShift(plan, id, start, acceptanceStatus)), planId, acceptanceStatus })
    return true
  }

  updateAvailability(planId: Id, changes: Change[]): boolean {
    const request = this.#availability.find(request => request.planId === planId)
    if (!request) return false
    const availability = request.availability.map(day => ({
      ...day,
      ...changes.find(({ recordId }) => recordId === day.recordId),
    }))
    this.#availability = this.#availability.map(one => (one === request ? { ...request, availability } : one))
    return true
  }
}

const createOfficeDays = () => new Map<string, OfficeDays>()

export function officeDaysOf(world: World, userName: string): OfficeDays {
  const all = world.of(createOfficeDays)
  const own = all.get(userName) ?? new OfficeDays(world, userName)
  all.set(userName, own)
  return own
}

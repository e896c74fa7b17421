import type { Id, Ms } from '../../src/base/records/common'
import type { AvailabilityRequest, Shift, ShiftOffer, ShiftPlan } from '../../src/base/records/workdotcom'
import { DAY, HOUR, MINUTE } from '../seed/days'
import type { World } from '../world'
import {
  availabilityFor,
  comingShifts,
  iso,
  isPlanDay,
  plansAround,
  shiftToday,
  toShift,
  type Plan,
  type PlannedShift,
} from './plans'

/** Answering this survey makes the user available to work. */
export const WEEKLY_SURVEY = 'weekly'

type Change = Record<string, unknown>

/** One user's Work.com state: sign-in, shifts, availability and surveys. */
class OfficeDays {
  isSignedIn: boolean
  /** Ids of the completed surveys. A shift's survey has the id of the shift. */
  readonly answered = new Set<string>()
  readonly #now: () => Ms
  readonly #plans: Plan[]
  readonly #shifts: Map<Id, PlannedShift>
  #availability: AvailabilityRequest[]

  constructor({ clock }: World, userName: string) {
    this.isSignedIn = userName === 'bo'
    if (this.isSignedIn) this.answered.add(WEEKLY_SURVEY)
    this.#now = () => clock.now()
    this.#plans = plansAround(clock.now())
    this.#shifts = new Map(comingShifts(this.#plans, clock.now()).map(shift => [shift.recordId, shift]))
    this.#availability = this.#plans.filter(({ dueDate }) => dueDate).map(availabilityFor)
  }

  #hasEnded = ({ endTime }: Shift) => Date.parse(endTime) < this.#now()

  /** Adds a shift for today once the previous one has ended, so that the entry pass can be tried at any time. */
  #ensureShiftToday() {
    if ([...this.#shifts.values()].some(shift => shift.dayOfSurveyNeeded && !this.#hasEnded(shift))) return
    const id = `sh-today-${this.#shifts.size}`
    this.#shifts.set(id, shiftToday(this.#plans[0]!, id, this.#now()))
  }

  plans(surveyUrl: (of: Id) => string): ShiftPlan[] {
    this.#ensureShiftToday()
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

  /** Finds free shifts in London and Berlin. Only future start times from 07:00 to 12:59 UTC have results. */
  search(startDateTime: unknown): ShiftOffer[] {
    const start = Date.parse(String(startDateTime))
    const hour = new Date(start).getUTCHours()
    if (!(start > this.#now()) || hour < 7 || hour > 12) return []
    const arrivalWindow = { arrivalWindowStartTime: iso(start - HOUR / 2), arrivalWindowEndTime: iso(start + HOUR / 2) }
    return this.#plans.slice(0, 2).flatMap((plan, i) => {
      if (!isPlanDay(plan, start)) return []
      const ids = Array.from({ length: 3 - i }, (_, seat) => `sh-${plan.planId.slice(3)}-${start / MINUTE}-${seat}`)
      return {
        facilityPlanId: plan.planId,
        location: plan.location,
        ...(i === 0 ? arrivalWindow : {}),
        matchingShiftIds: ids.filter(id => (this.#shifts.get(id)?.acceptanceStatus ?? 'Rejected') === 'Rejected'),
      }
    })
  }

  /** Accepts or declines one of the user's shifts that has not ended, or books one that the search offers. */
  updateShift(planId: Id, { recordId, startTime, updateAcceptanceStatus }: Change): boolean {
    const plan = this.#plans.find(plan => plan.planId === planId)
    const id = String(recordId)
    const acceptanceStatus = updateAcceptanceStatus === 'Accepted' ? 'Accepted' : 'Rejected'
    const isOffered = this.search(startTime).some(
      offer => offer.facilityPlanId === planId && offer.matchingShiftIds.includes(id),
    )
    const shift =
      plan && isOffered ? toShift(plan, id, Date.parse(String(startTime)), acceptanceStatus) : this.#shifts.get(id)
    if (shift?.planId !== planId || this.#hasEnded(shift)) return false
    this.#shifts.set(id, { ...shift, acceptanceStatus })
    return true
  }

  /** Saves an answer until the end of its due day. Each accepted day becomes a shift for the user to confirm. */
  updateAvailability(planId: Id, changes: Change[]): boolean {
    const plan = this.#plans.find(plan => plan.planId === planId)
    const request = this.#availability.find(request => request.planId === planId)
    if (!plan || !request || this.#now() >= Date.parse(request.dueDate) + DAY) return false
    const availability = request.availability.map(day => ({
      ...day,
      ...changes.find(({ recordId }) => recordId === day.recordId),
    }))
    this.#availability = this.#availability.map(one => (one === request ? { ...request, availability } : one))
    for (const { recordId, startTime, acceptanceStatus } of availability) {
      const id = `sh-${recordId}`
      if (acceptanceStatus === 'Accepted') this.#shifts.set(id, toShift(plan, id, Date.parse(startTime), 'Unconfirmed'))
      else this.#shifts.delete(id)
    }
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

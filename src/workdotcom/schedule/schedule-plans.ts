import type { ShiftFacilityPlan } from '../models/shift-facility-plan'

type Plans = readonly ShiftFacilityPlan[]

/** One entry per managed plan and one per date range of self-service plans, earliest first. */
export function listSchedulePlans(managed: Plans, selfScheduled: Plans) {
  const firstOfEachRange = selfScheduled.filter(
    plan => plan === selfScheduled.find(other => other.formattedDateRange === plan.formattedDateRange),
  )
  return [...managed, ...firstOfEachRange].sort((a, b) => a.record.startDate.localeCompare(b.record.startDate))
}

/** Sums up all plans, of either mode, that have the same date range as `plan`. */
export function summarizeRange(plan: ShiftFacilityPlan, allPlans: Plans) {
  const plans = allPlans.filter(other => other.formattedDateRange === plan.formattedDateRange)
  return { hasMultipleLocations: plans.length > 1, shiftCount: plans.flatMap(each => each.activeShiftDays).length }
}

import type { Day, Ms } from '../../base/records/common'
import { daysBetween } from '../../base/time/days'
import { dayIn } from '../models/location-time'
import type { ShiftDay } from '../models/shift-day'
import type { ShiftFacilityPlan } from '../models/shift-facility-plan'

export interface PlanDay {
  day: Day
  isToday: boolean
  shift: ShiftDay | undefined
}

/** Plans name their weekdays in English, whatever the user's language. */
const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']

/** The remaining days of a plan that can be booked, or that hold a shift of any of the self-service plans. */
export function listPlanDays(
  plan: ShiftFacilityPlan,
  selfServicePlans: readonly ShiftFacilityPlan[],
  now: Ms,
): PlanDay[] {
  const { startDate, endDate, daysOfTheWeek } = plan.record
  const today = dayIn(now, plan.timeZone)
  const isBookable = (day: Day) => daysOfTheWeek.split(';').includes(WEEKDAYS[new Date(day).getUTCDay()]!)
  const shiftOn = (day: Day) => selfServicePlans.flatMap(each => each.getShiftOnDate(day) ?? []).at(-1)

  return daysBetween(startDate > today ? startDate : today, endDate)
    .map(day => ({ day, isToday: day === today, shift: shiftOn(day) }))
    .filter(({ day, shift }) => shift ?? isBookable(day))
}

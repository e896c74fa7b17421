import type { Day, Id, Iso, Ms } from '../../src/base/records/common'
import type { AvailabilityRequest, Shift, ShiftPlan } from '../../src/base/records/workdotcom'
import { addDays, dayAt, HOUR, momentAt, weekdayOf } from '../seed/days'

export type Plan = Omit<ShiftPlan, 'shifts'>
export type PlannedShift = Shift & { planId: Id }

export const iso = (time: Ms): Iso => new Date(time).toISOString()

const LONDON = 'Europe/London'
const WEEKDAYS = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday']
const common = { defaultStartTime: '09:00:00.000Z', shiftsGenerated: true }

/**
 * Builds two self-service plans and two managed plans. One managed plan is still open; the other is past its due date.
 */
export function plansAround(start: Ms): Plan[] {
  const today = dayAt(LONDON, start)
  const open = { startDate: addDays(today, -7), endDate: addDays(today, 21) }
  const nextMonday = addDays(today, 7 - weekdayOf(today))
  const nextWeek = { startDate: nextMonday, endDate: addDays(nextMonday, 4) }
  const self = { ...common, ...open, schedulingMode: 'Self-service scheduling' } as const
  const managed = {
    ...common,
    schedulingMode: 'Managed scheduling',
    daysOfTheWeek: WEEKDAYS.slice(0, 5).join(';'),
  } as const
  return [
    {
      ...self,
      planId: 'wp-london',
      daysOfTheWeek: WEEKDAYS.slice(0, 4).join(';'),
      timezoneName: LONDON,
      location: { name: 'London' },
    },
    {
      ...self,
      planId: 'wp-berlin',
      daysOfTheWeek: WEEKDAYS.slice(0, 5).join(';'),
      timezoneName: 'Europe/Berlin',
      location: { name: 'Berlin' },
    },
    {
      ...managed,
      ...nextWeek,
      planId: 'wp-team',
      dueDate: addDays(today, 3),
      timezoneName: LONDON,
      location: { name: 'London, 2nd floor' },
    },
    {
      ...managed,
      startDate: addDays(today, 2),
      endDate: addDays(today, 4),
      planId: 'wp-late',
      dueDate: addDays(today, -1),
      timezoneName: LONDON,
      location: { name: 'London, workshop' },
    },
  ]
}

export function toShift(
  plan: Plan,
  recordId: Id,
  start: Ms,
  acceptanceStatus: Shift['acceptanceStatus'],
): PlannedShift {
  return {
    planId: plan.planId,
    recordId,
    shiftNumber: `SH-${recordId.replace(/\D/g, '').slice(-4)}`,
    startTime: iso(start),
    endTime: iso(start + 8 * HOUR),
    arrivalStartTime: iso(start - HOUR / 2),
    arrivalEndTime: iso(start + HOUR / 2),
    acceptanceStatus,
    dayOfSurveyNeeded: false,
    dayOfSurveyUrl: '',
    isDayOfSurveyCompleted: false,
    location: plan.location,
  }
}

/** Whether a shift of the plan can start at this time: on one of its weekdays, within its dates. */
export function isPlanDay({ timezoneName, startDate, endDate, daysOfTheWeek }: Plan, start: Ms): boolean {
  const day = dayAt(timezoneName, start)
  return day >= startDate && day <= endDate && daysOfTheWeek.includes(WEEKDAYS[weekdayOf(day)]!)
}

/** An accepted shift with a day-of survey. It starts today, in one to two hours unless the day ends sooner. */
export function shiftToday(plan: Plan, recordId: Id, now: Ms): PlannedShift {
  const lastStart = momentAt(plan.timezoneName, dayAt(plan.timezoneName, now), '23:45')
  const start = Math.min(now - (now % HOUR) + 2 * HOUR, lastStart)
  return { ...toShift(plan, recordId, start, 'Accepted'), dayOfSurveyNeeded: true }
}

/** A user's shifts from tomorrow on: two unconfirmed and a rejected one in London, and an accepted one in Berlin. */
export function comingShifts([london, berlin]: Plan[], start: Ms): PlannedShift[] {
  const today = dayAt(LONDON, start)
  const days = Array.from({ length: 14 }, (_, i) => addDays(today, i + 1)).filter(day => weekdayOf(day) < 4)
  return (['Unconfirmed', 'Rejected', 'Unconfirmed', 'Accepted'] as const).map((acceptance, i) => {
    const plan = i < 3 ? london! : berlin!
    return toShift(plan, `sh-${i + 1}`, momentAt(plan.timezoneName, days[i]!, '09:00'), acceptance)
  })
}

/** Midnight with the zone's offset: "2026-07-01T00:00:00+01:00". All demo plans lie at or east of Greenwich. */
function midnightWithOffset(timeZone: string, day: Day): Iso {
  const offset = Date.parse(day) - momentAt(timeZone, day)
  return `${day}T00:00:00+${iso(offset).slice(11, 16)}`
}

/** Builds the availability request of a managed plan, with one entry per day. */
export function availabilityFor({ planId, startDate, endDate, dueDate = '', timezoneName }: Plan): AvailabilityRequest {
  const days = Array.from({ length: 7 }, (_, i) => addDays(startDate, i)).filter(day => day <= endDate)
  return {
    planId,
    startDate,
    endDate,
    dueDate: midnightWithOffset(timezoneName, dueDate),
    availability: days.map((day, i) => ({
      recordId: `av-${planId.slice(3)}-${i + 1}`,
      startTime: iso(momentAt(timezoneName, day, '09:00')),
      acceptanceStatus: i === 0 ? 'Accepted' : 'Unconfirmed',
    })),
  }
}

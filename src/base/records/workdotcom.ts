import type { Day, Id, Iso, Ms } from './common'

export interface Employee {
  /** "Available To Work" opens the pages. */
  wellnessStatus: string
  surveys: {
    expiresOn: Ms | null
    /** "Completed" once answered. */
    responseStatus: string
    surveyName: string
    surveyUrl: string
  }[]
}

export type Acceptance = 'Unconfirmed' | 'Accepted' | 'Rejected'

export interface ShiftPlan {
  planId: Id
  schedulingMode: 'Self-service scheduling' | 'Managed scheduling'
  startDate: Day
  endDate: Day
  dueDate?: string
  /** "Monday;Tuesday" */
  daysOfTheWeek: string
  /** "09:00:00.000Z": only hours and minutes count, on the clock of the place. */
  defaultStartTime: string
  timezoneName: string
  timezoneOffset?: string
  shiftsGenerated: boolean
  location: { name: string }
  shifts: Shift[]
}

export interface Shift {
  recordId: Id
  shiftNumber?: string
  startTime: Iso
  endTime: Iso
  arrivalStartTime?: Iso
  arrivalEndTime?: Iso
  status?: string
  acceptanceStatus: Acceptance
  dayOfSurveyNeeded: boolean
  dayOfSurveyUrl: string
  isDayOfSurveyCompleted: boolean
  location: { name: string }
  timezoneName?: string
}

export interface ShiftOffer {
  facilityPlanId: Id
  location: { name: string }
  arrivalWindowStartTime?: Iso
  arrivalWindowEndTime?: Iso
  matchingShiftIds: Id[]
}

export interface AvailabilityRequest {
  planId: Id
  startDate: Day
  endDate: Day
  dueDate: Iso
  availability: { recordId: Id; startTime: Iso; acceptanceStatus: Acceptance }[]
}

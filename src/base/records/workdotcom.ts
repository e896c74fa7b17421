import type { Day, Id, Iso, Ms } from './common'

export interface Employee {
  /** The workplace pages are accessible only with "Available To Work". */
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
  /** "09:00:00.000Z". Only hours and minutes are used, as local time of the location despite the "Z". */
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

import { statusOf } from '../../base/http'
import type { Employee as EmployeeRecord } from '../../base/records/workdotcom'

export type HealthSurvey = EmployeeRecord['surveys'][number]
interface EmployeeReply {
  wellnessStatus?: string
  surveys?: readonly Partial<HealthSurvey>[]
}

/** The user's Work.com employee record. Without a response, the status is "Unknown" and there are no surveys. */
export class Employee {
  readonly wellnessStatus: string
  /** Surveys without an expiry come first, then the rest by earliest expiry. */
  readonly surveys: readonly HealthSurvey[]

  constructor({ wellnessStatus = 'Unknown', surveys = [] }: EmployeeReply = {}) {
    this.wellnessStatus = wellnessStatus
    this.surveys = surveys
      .map(survey => ({ expiresOn: null, responseStatus: 'NotStarted', surveyName: '', surveyUrl: '', ...survey }))
      .sort((a, b) => (a.expiresOn ?? 0) - (b.expiresOn ?? 0))
  }

  get availableToWork(): boolean {
    return this.wellnessStatus === 'Available To Work'
  }
}

/** A 403 means that the Work.com sign-in changed. Calls `refreshCard` once if any of the errors is a 403. */
export function refreshOnForbidden(errors: readonly unknown[], refreshCard: () => void) {
  if (errors.some(error => statusOf(error) === 403)) refreshCard()
}

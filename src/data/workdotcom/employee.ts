import { statusOf } from '../../base/http'
import type { Employee as EmployeeRecord } from '../../base/records/workdotcom'

type HealthSurvey = EmployeeRecord['surveys'][number]
/** Anything may be missing. */
interface EmployeeReply {
  wellnessStatus?: string
  surveys?: readonly Partial<HealthSurvey>[]
}

/** The user as Work.com knows them; without an answer, nobody in particular. */
export class Employee {
  readonly wellnessStatus: string
  /** Those that never expire first, then the most urgent. */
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

/** A refusal means that the sign-in there has changed, so everything is read again; other failures stay failures. */
export const refreshOnForbidden = (refreshState: () => void) => (error: unknown) => {
  if (statusOf(error) !== 403) throw error
  refreshState()
}

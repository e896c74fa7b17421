import { useTime } from '../../data/time-store'
import type { HealthSurvey } from '../../data/workdotcom/employee'

const isOpen = ({ responseStatus, expiresOn }: HealthSurvey) =>
  responseStatus !== 'Completed' && (!expiresOn || expiresOn > useTime().now)

/** The first survey that is neither completed nor expired. */
export const findNextSurvey = (surveys: readonly HealthSurvey[]) => surveys.find(isOpen)

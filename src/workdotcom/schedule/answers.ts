import type { Day } from '../../base/records/common'
import { MINUTE } from '../../base/time/time-zone'
import type { AvailabilityRecord } from '../api/schemas'
import { dayIn, instantAt, parseInstant, toIsoWithOffset } from '../models/location-time'

/** The user's answer for each day of an availability request, by calendar day at the plan's location. */
export type Answers = ReadonlyMap<Day, AvailabilityRecord>

export const isAccepted = (answer: AvailabilityRecord) => answer.acceptanceStatus === 'Accepted'

/** Of two records on the same day, the later one counts. */
export const toAnswers = (records: readonly AvailabilityRecord[], timeZone: string): Answers =>
  new Map(
    records.map(({ recordId, startTime, acceptanceStatus }) => [
      dayIn(parseInstant(startTime), timeZone),
      { recordId, startTime, acceptanceStatus },
    ]),
  )

/** Selects or deselects a day. A selected day moves to `startMinutes` since midnight, if given. */
export function toggleAnswer(answers: Answers, day: Day, startMinutes: number | undefined, timeZone: string): Answers {
  const answer = answers.get(day)
  if (!answer) return answers
  if (isAccepted(answer)) return new Map(answers).set(day, { ...answer, acceptanceStatus: 'Unconfirmed' })
  const ownStart = parseInstant(answer.startTime)
  const start = startMinutes === undefined ? ownStart : instantAt(day, startMinutes, timeZone) + (ownStart % MINUTE)
  return new Map(answers).set(day, {
    ...answer,
    acceptanceStatus: 'Accepted',
    startTime: toIsoWithOffset(start, timeZone),
  })
}

/*
 * Describes the replies of Work.com as valibot schemas and derives the record types from them.
 * Parsing fills in defaults, so the models can read fields without null checks. Unlisted fields
 * pass through, because the objects are loose.
 */
import {
  array,
  fallback,
  looseObject,
  nullable,
  nullish,
  number,
  pipe,
  string,
  transform,
  type InferOutput,
} from 'valibot'
import { flag, id, listOf } from '../../base/parse-reply'
import { recordOf, text } from '../../kit/cards/card-content'

// Work.com may omit any field or send it as null, so each has a default.

const textOr = (otherwise: string) => fallback(string(), otherwise)
const optionalFlag = fallback(flag, false)
const optionalId = fallback(id, '')
const location = recordOf({ name: text })
/** The calendar day as written, without any time that follows it. */
const day = pipe(
  text,
  transform(date => (/^\d{4}-\d\d-\d\d/.test(date) ? date.slice(0, 10) : '')),
)

export const employeeSchema = looseObject({
  wellnessStatus: textOr('Unknown'),
  surveys: listOf(
    looseObject({
      expiresOn: fallback(nullable(number()), null),
      responseStatus: textOr('NotStarted'),
      surveyName: text,
      surveyUrl: text,
    }),
  ),
})

/**
 * `ShiftFacilityPlan.createShiftDay` also parses partial records with this, so `{}` becomes an
 * unconfirmed shift with empty ids and times.
 */
export const shiftSchema = looseObject({
  planId: optionalId,
  recordId: optionalId,
  startTime: text,
  endTime: text,
  arrivalStartTime: text,
  arrivalEndTime: text,
  acceptanceStatus: textOr('Unconfirmed'),
  dayOfSurveyNeeded: optionalFlag,
  dayOfSurveyUrl: text,
  isDayOfSurveyCompleted: optionalFlag,
  timezoneName: text,
  location,
})

/**
 * The days are plain "YYYY-MM-DD" texts, which the plan model compares as strings. An unreadable
 * day becomes empty: such a due date never passes, while such an end date counts as ended.
 */
export const planSchema = looseObject({
  planId: optionalId,
  schedulingMode: text,
  startDate: day,
  endDate: day,
  dueDate: day,
  daysOfTheWeek: text,
  defaultStartTime: text,
  timezoneName: text,
  location,
  shifts: listOf(shiftSchema),
})

/**
 * `dueDate` keeps its time and offset, which `endOfWrittenDay` needs; cut to a day,
 * "2026-12-21T00:00:00.000+0900" would end nine hours later. `recordId` and `startTime` have no
 * default here.
 */
export const availabilityRequestSchema = looseObject({
  planId: optionalId,
  startDate: day,
  endDate: day,
  dueDate: text,
  availability: listOf(looseObject({ recordId: id, startTime: string(), acceptanceStatus: textOr('Unconfirmed') })),
})

/**
 * `nullish` replaces only a missing or null list, whereas `fallback` would also replace a
 * malformed one.
 */
export const searchResultSchema = looseObject({
  facilityPlanId: optionalId,
  location,
  arrivalWindowStartTime: text,
  arrivalWindowEndTime: text,
  matchingShiftIds: nullish(array(id), []),
})

export const userInfoSchema = looseObject({ name: text })

export type ShiftRecord = InferOutput<typeof shiftSchema>
export type PlanRecord = InferOutput<typeof planSchema>
export type AvailabilityRequest = InferOutput<typeof availabilityRequestSchema>
/**
 * Picking the named fields drops the index signature that `looseObject` adds to the type.
 */
export type AvailabilityRecord = Pick<
  AvailabilityRequest['availability'][number],
  'recordId' | 'startTime' | 'acceptanceStatus'
>
export type ShiftSearchResult = InferOutput<typeof searchResultSchema>
export type WorkdotcomUserInfo = InferOutput<typeof userInfoSchema>

/*
 * Tests the date, answer and planning rules of the Work.com pages at a fixed moment. `planOf`
 * builds plans through the real schema, so fields that a case leaves out get the same defaults as
 * in a reply. `NOW` lies where London and Tokyo have different calendar days, which exposes any
 * rule that uses the wrong time zone.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { parseReply } from '../base/parse-reply'
import { useTime } from '../data/time-store'
import { planSchema } from './api/schemas'
import { checkProxyResponse, WorkdotcomError } from './api/workdotcom-error'
import { createFormats } from './models/formats'
import { endOfWrittenDay, instantAt, parseInstant, toIsoWithOffset } from './models/location-time'
import { ShiftFacilityPlan } from './models/shift-facility-plan'
import { toAnswers, toggleAnswer } from './schedule/answers'
import { listSchedulePlans, summarizeRange } from './schedule/schedule-plans'
import { listPlanDays } from './self-scheduling/day-list'
import { nextStepOf } from './shifts/shift-step'

/** Monday in London, Tuesday in Tokyo. */
const NOW = Date.parse('2026-12-21T23:10:00Z')
// The fresh Pinia must be active before `useTime()` is called, since the models read the current
// time from that store.
beforeEach(() => {
  setActivePinia(createPinia())
  useTime().now = NOW
})

const planOf = (fields: object = {}) =>
  new ShiftFacilityPlan(
    parseReply(planSchema, {
      startDate: '2026-12-14',
      endDate: '2026-12-28',
      timezoneName: 'Europe/London',
      ...fields,
    }),
  )

// `test.each` spreads each row into arguments, so a body that is itself an array is wrapped once
// more. An empty `errorCode` is no error.
test.each([[[]], [[{ errorCode: '' }]], [{ data: [] }], ['']])('accepts the proxy response %j', body => {
  expect(checkProxyResponse(body)).toBe(body)
})

test.each([
  [[{ errorCode: 'X', message: 'Expired' }], new WorkdotcomError('Expired', 'X')],
  [{ isSuccess: false }, new WorkdotcomError('')],
])('throws for the proxy response %j', (body, error) => {
  expect(() => checkProxyResponse(body)).toThrow(error)
})

// 540 is 9 * 60 minutes. On 2027-03-28 London's clocks skip an hour, so adding 540 minutes to
// midnight would give 10:00. St. John's covers a negative offset with a half hour.
test.each([
  ['2027-03-28', 'Europe/London', '2027-03-28T09:00:00+01:00'],
  ['2026-12-21', 'America/St_Johns', '2026-12-21T09:00:00-03:30'],
  ['2026-12-21', 'UTC', '2026-12-21T09:00:00+00:00'],
])('09:00 on %s in %s is sent as %s', (day, zone, sent) => {
  expect(toIsoWithOffset(instantAt(day, 540, zone), zone)).toBe(sent)
})

// The day ends in the offset of the text: 23:59:59.999 at +09:00 is 14:59:59.999 UTC. A text
// without an offset is taken as UTC.
test.each([
  ['2026-12-21T00:00:00.000+0900', '2026-12-21T14:59:59.999Z'],
  ['2026-12-21', '2026-12-21T23:59:59.999Z'],
])('a request due %s is open until %s', (dueDate, end) => {
  expect(endOfWrittenDay(dueDate)).toBe(Date.parse(end))
})

// 03:30 UTC is 12:30 in Tokyo, which checks that the hour after noon is shown as 12 and not 0.
// German ignores the English patterns, so both time formats look alike.
test.each([
  ['en-GB', ['Tuesday, 1/05', 'Jan 5th', '12:30 PM', '12:30pm']],
  ['de', ['Dienstag, 5.1.', '5. Jan.', '12:30', '12:30']],
])('formats days and times in %s', (language, expected) => {
  const { shiftDay, shortDay, shiftTime, shortTime } = createFormats(language)
  const time = parseInstant('2027-01-05T03:30:00.000+0000')
  const shown = [
    shiftDay('2027-01-05'),
    shortDay('2027-01-05'),
    shiftTime(time, 'Asia/Tokyo'),
    shortTime(time, 'Asia/Tokyo'),
  ]
  expect(shown).toEqual(expected)
})

// Each row changes one thing about an accepted shift that starts 20 minutes after `NOW`. A shift
// waits if another one is next, or if it starts tomorrow; a needed survey can be taken only once
// it has a URL.
test.each([
  [{ acceptanceStatus: 'Unconfirmed' }, 'respond'],
  [{ recordId: 'later' }, 'waitForDay'],
  [{ startTime: '2026-12-22T09:00:00Z' }, 'waitForDay'],
  [{ dayOfSurveyNeeded: true }, 'waitForSurvey'],
  [{ dayOfSurveyNeeded: true, dayOfSurveyUrl: 'https://example.org' }, 'takeSurvey'],
  [{ dayOfSurveyNeeded: true, isDayOfSurveyCompleted: true }, 'showPass'],
  [{}, 'showPass'],
])('the next step of a shift with %j is %s', (fields, step) => {
  // 23:30 UTC is still Monday in London. Without an end time `end` is NaN, so the shift never
  // counts as passed.
  const next = planOf().createShiftDay({
    recordId: 'a',
    acceptanceStatus: 'Accepted',
    startTime: '2026-12-21T23:30:00Z',
  })
  expect(nextStepOf(planOf().createShiftDay({ ...next.record, ...fields }), next)).toBe(step)
})

test('self-service plans with the same dates share one card, after the managed plan of those dates', () => {
  // Only the first of these is active: the second is rejected and the third ended before `NOW`.
  const shifts = [{}, { acceptanceStatus: 'Rejected' }, { endTime: '2026-12-21T17:00:00Z' }]
  const [managed, first, second] = [planOf({ planId: 'm' }), planOf({ planId: 'a', shifts }), planOf({ shifts })]
  const early = planOf({ planId: 'early', startDate: '2026-12-01' })
  expect(listSchedulePlans([managed], [first, second, early]).map(plan => plan.planId)).toEqual(['early', 'm', 'a'])
  // `first` and `second` share their dates and have one active shift each, hence 2. `early` has
  // another range and no shifts.
  expect(summarizeRange(first, [first, second, early])).toEqual({ hasMultipleLocations: true, shiftCount: 2 })
})

// Monday the 21st is already over in Tokyo, so its list starts later. Saturday is no day of the
// plan, but appears because another plan has a shift on it.
test.each([
  ['Europe/London', ['2026-12-21', '2026-12-26 saturday', '2026-12-28']],
  ['Asia/Tokyo', ['2026-12-26 saturday', '2026-12-28']],
])('the day list of a plan in %s starts today in that zone and skips rejected shifts', (timezoneName, days) => {
  // The 28th is still listed, as a Monday without a shift.
  const rejected = { recordId: 'rejected', startTime: '2026-12-28T09:00:00Z', acceptanceStatus: 'Rejected' }
  const plan = planOf({ timezoneName, daysOfTheWeek: 'Monday', shifts: [rejected] })
  const other = planOf({ shifts: [{ recordId: 'saturday', startTime: '2026-12-26T09:00:00Z' }] })
  const listed = listPlanDays(plan, [plan, other], NOW)
  expect(listed.map(({ day, shift }) => `${day} ${shift?.recordId ?? ''}`.trim())).toEqual(days)
})

// The record starts at 08:00:15 on the 22nd in Tokyo. 630 minutes move it to 10:30 and keep its 15
// seconds; without a given start it keeps its own time, rewritten with Tokyo's offset.
test.each([
  [630, '2026-12-22T10:30:15+09:00'],
  [undefined, '2026-12-22T08:00:15+09:00'],
])('accepting a day with a start of %s minutes after midnight gives the start time %s', (minutes, startTime) => {
  const record = { recordId: 'a', startTime: '2026-12-21T23:00:15Z', acceptanceStatus: 'Unconfirmed' }
  const answers = toggleAnswer(toAnswers([record], 'Asia/Tokyo'), '2026-12-22', minutes, 'Asia/Tokyo')
  expect([...answers.values()]).toEqual([{ recordId: 'a', startTime, acceptanceStatus: 'Accepted' }])
})

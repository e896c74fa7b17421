/*
 * Drives the Work.com routes over HTTP against one demo server, mostly as `bo`, who starts out
 * signed in. Each test begins with a reset to Monday 21 December 2026, 08:00 UTC, and the expected
 * dates and shift orders depend on that moment. Changes go in through the routes and are then
 * checked by reading the lists again.
 */
import { beforeEach, expect, test } from 'vitest'
import type { AvailabilityRequest, Employee, ShiftOffer, ShiftPlan } from '../../src/base/records/workdotcom'
import { json, openDemo } from '../test-client'

const { url, control, send } = await openDemo()
beforeEach(() => control.reset({ now: '2026-12-21T08:00:00Z' }))

/**
 * Returns only the body, because a refused change also has status 200 and shows up as an error
 * record there. An empty array is truthy, so it is still sent as JSON.
 */
const read = async <T>(path: string, method = 'GET', body?: unknown) =>
  (await send<T>('bo', `${method} /workdotcom/v1/proxy/${path}`, body ? json(body) : {})).body
const plans = async () => (await read<{ data: ShiftPlan[] }>('shifts')).data

test('signs in to and out of Work.com, and rejects a redirect to another host', async () => {
  const statusFor = async (user: string) => (await send(user, 'GET /workdotcom/v1/proxy/employee')).status
  expect(await statusFor('ada')).toBe(403)
  const enter = (redirectUri: string) =>
    send('ada', `GET /workdotcom/demo/enter?redirect_uri=${encodeURIComponent(redirectUri)}`)
  expect((await enter('https://evil.test/')).status).toBe(400)
  expect((await enter(`${url}/workdotcom/demo/done`)).headers.location).toBe(`${url}/workdotcom/demo/done`)
  expect(await statusFor('ada')).toBe(200)
  await send('bo', 'POST /workdotcom/v1/logout')
  expect(await statusFor('bo')).toBe(403)
})

test('shifts are accepted, declined and booked', async () => {
  const [london] = await plans()
  // The fourth entry is today's shift, which is added when the plans are read. The initial
  // accepted shift belongs to Berlin.
  expect(london!.shifts.map(shift => shift.acceptanceStatus)).toEqual([
    'Unconfirmed',
    'Rejected',
    'Unconfirmed',
    'Accepted',
  ])
  // Without a `startTime` the search offers nothing, so the update falls back to the user's
  // existing `sh-1`.
  await read('shifts/wp-london', 'PATCH', [{ recordId: 'sh-1', updateAcceptanceStatus: 'Rejected' }])

  const startDateTime = '2026-12-28T09:00:00+00:00'
  const search = async () =>
    (await read<{ data: ShiftOffer[] }>('shifts/wp-london/search', 'POST', { startDateTime })).data
  const [offer] = await search()
  const recordId = offer!.matchingShiftIds[0]
  await read('shifts/wp-london', 'PATCH', [{ recordId, startTime: startDateTime, updateAcceptanceStatus: 'Accepted' }])
  expect((await search())[0]!.matchingShiftIds).toHaveLength(2)
  const { shifts } = (await plans())[0]!
  // Updating `sh-1` keeps its place in the map, while the newly booked shift is appended after
  // today's.
  expect(shifts.map(shift => shift.acceptanceStatus)).toEqual([
    'Rejected',
    'Rejected',
    'Unconfirmed',
    'Accepted',
    'Accepted',
  ])
  expect(shifts.at(-1)).toMatchObject({ recordId, startTime: '2026-12-28T09:00:00.000Z', location: { name: 'London' } })
  // `sh-2` exists but belongs to `wp-london`, so another plan id is refused.
  expect(await read('shifts/wp-none', 'PATCH', [{ recordId: 'sh-2' }])).toMatchObject([{ errorCode: 'NOT_FOUND' }])
})

test('saves availability for a managed plan, and marks a submitted survey as completed', async () => {
  const change = [{ recordId: 'av-team-2', startTime: '2026-12-29T08:00:00Z', acceptanceStatus: 'Accepted' }]
  await read('availability/wp-team', 'PATCH', change)
  const { data } = await read<{ data: AvailabilityRequest[] }>('availability')
  expect(data.map(({ planId, dueDate }) => [planId, dueDate.slice(0, 10)])).toEqual([
    ['wp-team', '2026-12-24'],
    ['wp-late', '2026-12-20'],
  ])
  expect(data[0]!.availability[1]).toEqual(change[0])
  expect((await plans())[2]!.shifts.at(-1)).toMatchObject({
    startTime: '2026-12-29T08:00:00.000Z',
    acceptanceStatus: 'Unconfirmed',
  })

  const surveys = async () => (await read<Employee>('employee')).surveys
  // Only the second survey is still open: `bo` starts with the weekly one answered, and the third
  // always reads as completed.
  const { surveyUrl } = (await surveys())[1]!
  await send('bo', `GET ${surveyUrl.replace(url, '')}&fine=on`)
  expect((await surveys()).map(survey => survey.responseStatus)).toEqual(['Completed', 'Completed', 'Completed'])
})

test('refuses made-up shifts and late answers, and offers no weekends or past times', async () => {
  const refusal = [{ errorCode: 'NOT_FOUND' }]
  const madeUp = { recordId: 'sh-x', startTime: '2026-12-28T09:00:00Z', updateAcceptanceStatus: 'Accepted' }
  expect(await read('shifts/wp-london', 'PATCH', [madeUp])).toMatchObject(refusal)
  // The due day, 20 December, ended eight hours before the test's clock time, so even an empty
  // change is refused.
  expect(await read('availability/wp-late', 'PATCH', [])).toMatchObject(refusal)
  for (const startDateTime of ['2026-12-26T09:00:00Z', '2026-12-21T07:00:00Z'])
    expect(await read('shifts/wp-london/search', 'POST', { startDateTime })).toEqual({ data: [] })
})

test('has an accepted shift late on a summer Sunday, and writes due dates with their offset', async () => {
  control.reset({ now: '2027-07-04T22:50:00Z' })
  // It is 23:50 in London. The usual start, two hours after the last full hour, would be 00:00
  // UTC, which is already tomorrow, so it is capped at 23:45 London time, or 22:45 UTC.
  expect((await plans())[0]!.shifts.at(-1)).toMatchObject({
    startTime: '2027-07-04T22:45:00.000Z',
    acceptanceStatus: 'Accepted',
  })
  expect((await read<{ data: AvailabilityRequest[] }>('availability')).data[0]!.dueDate).toBe(
    '2027-07-07T00:00:00+01:00',
  )
})

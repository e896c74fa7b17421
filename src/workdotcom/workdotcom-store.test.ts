/*
 * Drives the store against a fake server whose replies the tests swap by request key, then checks
 * the store's state, the recorded requests and the emitted card refreshes. The setup gives each
 * test a fresh store, an available employee and one plan with one shift. Tests of a write first
 * run a full fetch cycle, which loads the shift, and then change the replies for the write and the
 * refetch after it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { on } from '../base/events'
import { fakeServer, passTenSeconds } from '../base/fake-server'
import { UnknownOutcomeError } from '../base/request-outcome'
import { useTime } from '../data/time-store'
import { WorkdotcomApi } from './api/workdotcom-api'
import { useWorkdotcom } from './workdotcom-store'

const EMPLOYEE = 'GET /workdotcom/v1/proxy/employee'
const SHIFTS = 'GET /workdotcom/v1/proxy/shifts'
const AVAILABILITY = 'GET /workdotcom/v1/proxy/availability'
const available = { wellnessStatus: 'Available To Work' }

let server: ReturnType<typeof fakeServer>
let store: ReturnType<typeof useWorkdotcom>
beforeEach(() => {
  // The new Pinia instance must be active before useWorkdotcom runs, or the store would come from
  // the previous test's instance.
  setActivePinia(createPinia())
  store = useWorkdotcom()
  server = fakeServer({
    [EMPLOYEE]: available,
    [SHIFTS]: { data: [{ planId: 'p', shifts: [{ recordId: 7, startTime: '2026-12-21T09:00:00Z', location: null }] }] },
    [AVAILABILITY]: { data: [] },
  })
  // Vitest runs a function returned by beforeEach after the test. The reset stops the poller.
  return () => store.reset()
})

/**
 * `pending` turns false only after the last queued cycle. It is also false before a fetch starts,
 * so the fetch has to begin first.
 */
const cycleEnd = () => vi.waitFor(() => expect(store.pending).toBe(false))
async function runCycle() {
  store.startPolling()
  await cycleEnd()
}

test('when all three requests get a 403, refreshes the card once and does not retry', async () => {
  const refreshCard = vi.fn()
  onTestFinished(on('workdotcom.refreshCard', refreshCard))
  Object.assign(server.replies, { [EMPLOYEE]: 403, [SHIFTS]: 403, [AVAILABILITY]: 403 })
  await runCycle()
  expect(refreshCard).toHaveBeenCalledOnce()
  expect(server.requests.filter(request => request === EMPLOYEE)).toHaveLength(1)
  expect(store.initialized).toBe(false)
})

test('initializes the store if the employee request succeeds and the shifts request fails', async () => {
  server.replies[SHIFTS] = 500
  await runCycle()
  expect(store.initialized).toBe(true)
})

test('the next survey is the first that is neither completed nor expired', async () => {
  const { now } = useTime()
  // Expiring exactly now counts as expired. Of the two left, now + 1 wins although it is listed
  // last, so the expiry decides and not the position.
  const surveys = [{ responseStatus: 'Completed' }, { expiresOn: now }, { expiresOn: now + 2 }, { expiresOn: now + 1 }]
  server.replies[EMPLOYEE] = { surveys }
  await runCycle()
  expect(store.nextSurvey?.expiresOn).toBe(now + 1)
})

test('refreshes requested while a fetch is in flight cause exactly one more fetch', async () => {
  for (let i = 0; i < 3; i++) store.refreshState()
  // The first call sends three requests at once; the other two only set the flag for another
  // cycle. That makes 3 + 3 = 6 requests, not 9.
  expect(server.requests).toHaveLength(3)
  await cycleEnd()
  expect(server.requests).toHaveLength(6)
})

test('a response that arrives after a reset changes nothing', async () => {
  const respond = server.deferReply(EMPLOYEE)
  store.refreshState()
  // The reset replaces the session object, so `load` sees a different session and drops the late
  // record.
  store.reset()
  respond(available)
  await new Promise(resolve => setTimeout(resolve, 50))
  expect([store.initialized, store.employee.availableToWork, store.shiftDays]).toEqual([false, false, []])
})

test('an accepted shift shows as accepted although the reload failed', async () => {
  await runCycle()
  Object.assign(server.replies, { 'PATCH /workdotcom/v1/proxy/shifts/p': {}, [SHIFTS]: 500 })
  await store.acceptShift(store.shiftDays[0]!)
  expect(store.shiftDays.map(shift => shift.accepted)).toEqual([true])
})

const plansWith = (acceptanceStatus: string) => ({
  data: [{ planId: 'p', shifts: [{ recordId: 7, startTime: '2026-12-21T09:00:00Z', acceptanceStatus }] }],
})

// Each row holds the action, the reply to the patch, the reply to the refetch and the expected
// end. A 502 leaves the outcome open, so the refetched status decides. A shift that is gone counts
// as rejected even after a refusal, while a refusal with the shift still listed passes the
// server's message on.
test.each([
  ['acceptShift', 502, plansWith('Accepted'), 'done'],
  ['acceptShift', 502, plansWith('Unconfirmed'), 'UnknownOutcomeError'],
  ['acceptShift', 502, 500, 'UnknownOutcomeError'],
  ['rejectShift', [{ errorCode: 'NOT_FOUND', message: 'Gone' }], { data: [] }, 'done'],
  ['rejectShift', [{ errorCode: 'TOO_LATE', message: 'Too late' }], plansWith('Accepted'), 'Too late'],
] as const)('%s with the response %j and then the shifts %j ends with: %s', async (action, reply, shifts, expected) => {
  await runCycle()
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  Object.assign(server.replies, { 'PATCH /workdotcom/v1/proxy/shifts/p': reply, [SHIFTS]: shifts })
  // Awaited only after time has been moved. Turning both endings into text attaches a handler
  // right away, so a rejection in between is not unhandled.
  const result = store[action](store.shiftDays[0]!).then(
    () => 'done',
    (error: Error) => (error instanceof UnknownOutcomeError ? 'UnknownOutcomeError' : error.message),
  )
  await passTenSeconds()
  expect(await result).toBe(expected)
})

test('a shift that was withdrawn leaves the list when Work.com refuses to accept it', async () => {
  await runCycle()
  const refusal = [{ errorCode: 'NOT_FOUND', message: 'Gone' }]
  Object.assign(server.replies, { 'PATCH /workdotcom/v1/proxy/shifts/p': refusal, [SHIFTS]: { data: [] } })
  await expect(store.acceptShift(store.shiftDays[0]!)).rejects.toThrow('Gone')
  // The store starts this refetch without awaiting it before it rethrows, so the list may empty
  // after the rejection.
  await vi.waitFor(() => expect(store.shiftDays).toEqual([]))
})

test('availability without a response has an unknown outcome if the server no longer lists the request', async () => {
  await runCycle()
  // The default reply lists no requests, so the refetch can show neither success nor failure.
  server.replies['PATCH /workdotcom/v1/proxy/availability/p'] = 502
  await expect(store.submitAvailability('p', [])).rejects.toBeInstanceOf(UnknownOutcomeError)
})

test.each([
  ['PATCH shifts/p', () => store.acceptShift(store.shiftDays[0]!)],
  ['PATCH availability/p', () => store.submitAvailability('p', [])],
  ['POST shifts/p/search', () => WorkdotcomApi.getSelfSchedulingShifts('p', { startDateTime: '' })],
])('after the sign-in has expired, %s fails and refreshes the card', async (address, send) => {
  await runCycle()
  const refreshCard = vi.fn()
  onTestFinished(on('workdotcom.refreshCard', refreshCard))
  // 'PATCH shifts/p' becomes 'PATCH /workdotcom/v1/proxy/shifts/p'.
  server.replies[address.replace(' ', ' /workdotcom/v1/proxy/')] = 403
  await expect(send()).rejects.toMatchObject({ status: 403 })
  expect(refreshCard).toHaveBeenCalledOnce()
})

test('a slow poll does not undo a shift that was accepted meanwhile', async () => {
  await runCycle()
  const respondToPoll = server.deferReply(SHIFTS)
  store.refreshState()
  Object.assign(server.replies, { 'PATCH /workdotcom/v1/proxy/shifts/p': {}, [SHIFTS]: plansWith('Accepted') })
  await store.acceptShift(store.shiftDays[0]!)
  // The poll was numbered before the refetch that followed the patch. Its answer arrives last, but
  // its lower number makes the store discard it.
  respondToPoll(plansWith('Unconfirmed'))
  await cycleEnd()
  expect(store.shiftDays.map(shift => shift.accepted)).toEqual([true])
})

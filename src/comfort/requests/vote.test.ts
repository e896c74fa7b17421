/*
 * Runs votes and cancellations against a fake server and checks the status that the poller shows
 * afterwards. Each test starts in zone za-1 with only the status request answered, so a vote fails
 * unless the test supplies a reply for it. Tests move the user by handing the poller a status for
 * another zone, often while a request is still open.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { StatusAPIPoller } from '../../data/status/status-api-poller'
import { mountDialogs } from '../../kit/modals/test-dialogs'
import { dialogs } from '../dialogs'
import { cancelRequest } from './cancel-request'
import { texts } from './texts'
import { vote } from './vote'

const STATUS = 'GET /building/_current/'
/**
 * The address repeats the building, zone and coordinates from `statusIn`, so they must change
 * together.
 */
const VOTE = 'POST /building/hq/complain/id:za-1/toohot/?coord_x=3&coord_y=4'
const CANCEL = 'POST /building/hq/cancel/id:za-1/'
/**
 * `more` replaces whole top-level members: a `location` given there is not merged with this one.
 */
const statusIn = (zone: string, more: object = {}) => ({
  status: ['default'],
  server_time: 1000,
  mode: 'air',
  location: { zone_id: zone, visname: zone, coordinates: { x: 3, y: 4 }, lockout_duration: 600 },
  building: { id: 'b-hq', shortname: 'hq', fullname: 'Birch House' },
  ...more,
})

let poller: StatusAPIPoller
let server: ReturnType<typeof fakeServer>
const send = (isPageShown = true) =>
  vote('toohot', poller, { locationType: () => undefined, isPageShown: () => isPageShown })
/**
 * The lockout is in minutes: `lockout: 1600` against the server time 1000 leaves 600 seconds,
 * which gives 10.
 */
const seen = () => [poller.getZoneStatus().statusDisplayKey, poller.getLockout()]

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  server = fakeServer({ [STATUS]: statusIn('za-1') })
  poller = new StatusAPIPoller()
  poller.processStatusResponse(statusIn('za-1'))
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers()
})

test('shows the vote and the lockout before the server responds', async () => {
  const reply = server.deferReply(VOTE)
  const sent = send()
  await vi.advanceTimersByTimeAsync(0)
  // No reply has come yet, so the 10 minutes come from `lockout_duration`, 600 seconds.
  expect(seen()).toEqual(['toohot', 10])
  // 1300 - 1000 = 300 seconds, so the reply shortens the lockout to 5 minutes.
  reply(statusIn('za-1', { status: ['pre-coldblast'], lockout: 1300 }))
  await sent
  expect(seen()).toEqual(['pre-coldblast', 5])
})

test('votes without coordinates if the status has none', async () => {
  poller.processStatusResponse(statusIn('za-1', { location: { zone_id: 'za-1', coordinates: null } }))
  await send()
  expect(server.requests).toContain('POST /building/hq/complain/id:za-1/toohot/')
})

test.each([
  ['a vote', VOTE, () => send()],
  ['cancelling', CANCEL, () => cancelRequest(poller)],
])('ignores the response to %s if the user has left the zone', async (_, address, sendRequest) => {
  server.replies[address] = statusIn('za-1', { status: ['pre-coldblast'] })
  server.replies[STATUS] = statusIn('za-2')
  const sent = sendRequest()
  // One turn of the microtask queue lets `vote` pass its conflict check and read za-1 as its zone.
  // Moving the user sooner would send the vote to za-2.
  await Promise.resolve()
  poller.processStatusResponse(statusIn('za-2'))
  await sent
  expect(poller.getLocationInfo().zoneID).toBe('za-2')
})

test.each([
  [false, 'toohot', ['coolingCapacityExceededToast']],
  [true, 'sending-feedback', []],
])(
  'warns of exceeded cooling capacity unless the zone is feedback-only: %s',
  async (feedback_only, shown, warnings) => {
    const status = statusIn('za-1', { float_failure: 2 })
    const response = { ...status, location: { ...status.location, feedback_only } }
    poller.processStatusResponse(response)
    server.replies[VOTE] = response
    const events: unknown[] = []
    // The synchronous watcher notes each status key at once, so keys and toasts share one list in
    // the order in which they occur.
    const unsubscribers = [
      watch(poller.getZoneStatus, ({ statusDisplayKey }) => events.push(statusDisplayKey), { flush: 'sync' }),
      on('toast.showToast', ({ id }) => events.push(id)),
    ]
    await send()
    unsubscribers.forEach(unsubscribe => unsubscribe())
    expect(events).toEqual([shown, 'default', ...warnings])
  },
)

test('a failed vote is shown until the next regular poll', async () => {
  server.replies[STATUS] = statusIn('za-1')
  await send()
  // The check right after the failure keeps the error on screen; the regular poll within the next
  // 10 seconds clears it.
  await vi.advanceTimersByTimeAsync(50_000)
  expect(seen()).toEqual(['error', null])
  await vi.advanceTimersByTimeAsync(10_000)
  expect(seen()).toEqual(['default', null])
})

test('after a failed vote the user can retry at once, unless the status shows that the vote arrived', async () => {
  server.replies[STATUS] = 0
  await send()
  expect(seen()).toEqual(['error', null])
  // The vote still gets no valid reply, but the status now has a lockout, which shows that a vote
  // arrived and replaces the error.
  server.replies[STATUS] = statusIn('za-1', { lockout: 1600 })
  await send()
  await vi.advanceTimersByTimeAsync(0)
  expect(seen()).toEqual(['default', 10])
})

test('a failed vote does not change the status of the zone that the user has moved to', async () => {
  const fail = server.deferReply(VOTE)
  const sent = send()
  await vi.advanceTimersByTimeAsync(0)
  // The 10 minutes expected below belong to za-2 and must survive the failure of the vote from
  // za-1.
  poller.processStatusResponse(statusIn('za-2', { lockout: 1600 }))
  fail(500)
  await sent
  expect(seen()).toEqual(['default', 10])

  // The user is moved elsewhere, which the app learns from the status request that follows the failed vote.
  server.replies[STATUS] = statusIn('za-1')
  await send()
  await vi.advanceTimersByTimeAsync(0)
  expect(seen()).toEqual(['default', null])
})

test.each([
  [true, []],
  [false, ['temperatureRequestFailed']],
])('a failed vote shows a toast only off the Temperature page (on the page: %s)', async (isPageShown, expected) => {
  const toasts: string[] = []
  const unsubscribe = on('toast.showToast', ({ id }) => toasts.push(id))
  await send(isPageShown)
  unsubscribe()
  expect(toasts).toEqual(expected)
})

test('a gateway’s page in response to a vote or a cancellation is a failure', async () => {
  const page = '<!doctype html><html><body>Sign in</body></html>'
  // The status request fails too, so the check after the failed vote cannot supply a usable status
  // either.
  Object.assign(server.replies, { [VOTE]: page, [CANCEL]: page, [STATUS]: 502 })
  await send()
  expect(seen()).toEqual(['error', null])
  expect(await cancelRequest(poller)).toBe(false)
})

test('sends a conflicting vote only after the user confirms it', async () => {
  vi.useRealTimers()
  poller.processStatusResponse(statusIn('za-1', { conflict_causing_actions: ['toohot'] }))
  server.replies[VOTE] = statusIn('za-1', { status: ['conflict', 2200] })
  // Empties the array in place, because the server keeps adding to this same one.
  server.requests.length = 0
  const { press } = mountDialogs(dialogs)
  const declined = send()
  await press(texts.opposing.cancelButtonText)
  await declined
  // Declining must leave no trace on the server, not even a status request.
  expect(server.requests).toEqual([])
  const confirmed = send()
  await press(texts.opposing.confirmButtonText)
  await confirmed
  expect(server.requests).toEqual([VOTE])
  expect(seen()).toEqual(['conflict', null])
})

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
const VOTE = 'POST /building/hq/complain/id:za-1/toohot/?coord_x=3&coord_y=4'
const CANCEL = 'POST /building/hq/cancel/id:za-1/'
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
const send = () => vote('toohot', poller, () => undefined)
const seen = () => [poller.getZoneStatus().statusDisplayKey, poller.getLockout()]

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  server = fakeServer({ [STATUS]: statusIn('za-1') })
  poller = new StatusAPIPoller()
  poller.processStatusResponse(statusIn('za-1'))
  return () => vi.useRealTimers()
})

test('the vote shows before the building has answered', async () => {
  const reply = server.answerLate(VOTE)
  const sent = send()
  await vi.advanceTimersByTimeAsync(0)
  expect(seen()).toEqual(['toohot', 10])
  reply(statusIn('za-1', { status: ['pre-coldblast'], lockout: 1300 }))
  await sent
  expect(seen()).toEqual(['pre-coldblast', 5])
})

test.each([
  ['a vote', VOTE, () => send()],
  ['cancelling', CANCEL, () => cancelRequest(poller)],
])('the answer to %s in a zone that the user has left is not theirs any more', async (_, address, ask) => {
  server.replies[address] = statusIn('za-1', { status: ['pre-coldblast'] })
  server.replies[STATUS] = statusIn('za-2')
  const sent = ask()
  await Promise.resolve()
  poller.processStatusResponse(statusIn('za-2'))
  await sent
  expect(poller.getLocationInfo().zoneID).toBe('za-2')
})

test.each([
  [false, 'toohot', ['coolingCapacityExceededToast']],
  [true, 'sending-feedback', []],
])('a zone too weak to cool says so, unless it only collects feedback: %s', async (feedback_only, shown, warnings) => {
  const status = statusIn('za-1', { float_failure: 2 })
  const answer = { ...status, location: { ...status.location, feedback_only } }
  poller.processStatusResponse(answer)
  server.replies[VOTE] = answer
  const told: unknown[] = []
  const endings = [
    watch(poller.getZoneStatus, ({ statusDisplayKey }) => told.push(statusDisplayKey), { flush: 'sync' }),
    on('toast.showToast', ({ id }) => told.push(id)),
  ]
  await send()
  endings.forEach(end => end())
  expect(told).toEqual([shown, 'default', ...warnings])
})

test('who could not be heard may try again at once, unless the server did hear', async () => {
  server.replies[STATUS] = 0
  await send()
  expect(seen()).toEqual(['error', null])
  server.replies[STATUS] = statusIn('za-1', { lockout: 1600 })
  await send()
  await vi.advanceTimersByTimeAsync(0)
  expect(seen()).toEqual(['default', 10])
})

test('a vote that fails says nothing of the zone to which the user has gone', async () => {
  const fail = server.answerLate(VOTE)
  const sent = send()
  await vi.advanceTimersByTimeAsync(0)
  poller.processStatusResponse(statusIn('za-2', { lockout: 1600 }))
  fail(500)
  await sent
  expect(seen()).toEqual(['default', 10])
})

test('nobody is overruled by accident', async () => {
  vi.useRealTimers()
  poller.processStatusResponse(statusIn('za-1', { conflict_causing_actions: ['toohot'] }))
  server.replies[VOTE] = statusIn('za-1', { status: ['conflict', 2200] })
  server.asked.length = 0
  const { press } = mountDialogs(dialogs)
  const refused = send()
  await press(texts.opposing.cancelButtonText)
  await refused
  expect(server.asked).toEqual([])
  const insisted = send()
  await press(texts.opposing.confirmButtonText)
  await insisted
  expect(server.asked).toEqual([VOTE])
  expect(seen()).toEqual(['conflict', null])
})

/*
 * Runs StatusAPIPoller against a fake clock and a fake server to check its polling rate, its
 * handling of stale replies, its events and the values it reads from a reply. Replies come in two
 * ways: checkStatus sends a request, while processStatusResponse takes a body directly, which lets
 * a test slip a newer status in between. Each test gets a new Pinia, server and poller, and by
 * default the server puts the user in zone za-1. The event listeners are registered once and share
 * one array, so tests empty it to see new events alone.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { emit, on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useWhereami } from '../place/whereami-store'
import { usePastActivity } from './past-activity-store'
import { StatusAPIPoller } from './status-api-poller'

const PATH = 'GET /building/_current/'
/**
 * The extra fields replace whole top-level ones, so a test that passes its own location must
 * repeat the parts it wants to keep. Lockout ends are measured against the server_time of 1000.
 */
const statusIn = (zone: string, more: object = {}) => ({
  status: ['default'],
  server_time: 1000,
  mode: 'air',
  location: { zone_id: zone, visname: zone, floor: '3', other_mode_zones: {}, coordinates: { x: 1, y: 1 } },
  building: { id: 'b-hq', shortname: 'hq', fullname: 'Birch House' },
  ...more,
})

const emitted: string[] = []
for (const name of ['LocationInfo.updated', 'LocationInfo.userMoved', 'LocationInfo.otherModeZonesChanged'] as const)
  on(name, () => emitted.push(name.slice('LocationInfo.'.length)))
on('AppLoadError', () => emitted.push('AppLoadError'))

let server: ReturnType<typeof fakeServer>
let poller: StatusAPIPoller

beforeEach(() => {
  // The fake clock is installed before the poller is created, so that its timers cannot run on
  // real time.
  vi.useFakeTimers()
  setActivePinia(createPinia())
  server = fakeServer({ [PATH]: statusIn('za-1') })
  poller = new StatusAPIPoller()
  // Emptied in place, because the listeners push to this same array.
  emitted.length = 0
})
/**
 * The async variant also lets promises settle between timers, which a poll needs to finish before
 * the next one is due.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
/**
 * Removes the requests it counts, so each call covers just the time since the previous one.
 */
const takeRequestCount = () => server.requests.splice(0).length

test('polls every minute, and every ten seconds while a comfort request is pending', async () => {
  await poller.checkStatus()
  // Runs what is already due, so that it is not counted in the two minutes that follow.
  await seconds(0)
  takeRequestCount()
  await seconds(120)
  expect(takeRequestCount()).toBe(2)
  poller.processStatusResponse(statusIn('za-1', { status: ['pre-coldblast'] }))
  // These replies have the default status but carry a complaint_status, and the fast rate holds
  // throughout: 200 s at one poll per 10 s makes 20.
  server.replies[PATH] = statusIn('za-1', { complaint_status: {} })
  await seconds(200)
  expect(takeRequestCount()).toBe(20)
  server.replies[PATH] = 500
  // At the fast rate, 300 s would bring 30 requests, so a count below 22 shows that polling has
  // slowed down.
  await seconds(300)
  expect(takeRequestCount(), 'fast polling ends while the server keeps failing').toBeLessThan(22)
})

test('ignores a stale response to a poll sent before the zone changed', async () => {
  await poller.checkStatus()
  const respondLate = server.deferReply(PATH)
  const late = poller.checkStatus()
  poller.processStatusResponse(statusIn('za-2'))
  // A 404 normally means that the user has no zone. If the late one were applied, za-2 would be
  // lost.
  respondLate(404)
  await late
  expect(poller.getLocationInfo().zoneID).toBe('za-2')
})

test('a poll sent before a vote does not overwrite the optimistic status', async () => {
  await poller.checkStatus()
  // Not awaited yet, so that the vote falls between the request and its reply, which still has the
  // default status.
  const early = poller.checkStatus()
  poller.setComplaintStatus('toohot')
  await early
  expect(poller.getZoneStatus().statusDisplayKey).toBe('toohot')
})

test('stops polling when the user has no zone, and resumes when they have one again', async () => {
  await poller.checkStatus()
  await seconds(0)
  // Gives the old zone a status and a lockout, so that there is something to clear when the 404
  // arrives.
  poller.processStatusResponse(statusIn('za-1', { status: ['pre-coldblast'], lockout: 1600 }))
  server.replies[PATH] = 404
  await poller.checkStatus()
  expect(poller.getLocationInfo()).toEqual({ zoneIsValid: false })
  expect([poller.getZoneStatus(), poller.getLockout()], 'status and lockout of the old zone are cleared').toEqual([
    {},
    null,
  ])
  takeRequestCount()
  // Ten minutes would hold ten polls even at the slow rate.
  await seconds(600)
  expect(takeRequestCount()).toBe(0)
  server.replies[PATH] = statusIn('za-2')
  useWhereami().lastZoneId = 'za-2'
  emit('whereami.answered', { lastBuildingId: 'b-hq' })
  await seconds(60)
  expect(poller.getLocationInfo().zoneID).toBe('za-2')
  expect(takeRequestCount()).toBe(3)
})

test('emits only the events that match what changed in the location', async () => {
  await poller.checkStatus()
  expect(emitted.splice(0)).toEqual(['updated', 'userMoved'])
  poller.processStatusResponse(statusIn('za-1'))
  expect(emitted.splice(0)).toEqual([])
  poller.processStatusResponse(statusIn('za-1', { temperatures: { temperature: 70 } }))
  expect(emitted.splice(0)).toEqual(['updated'])
  const { location } = statusIn('za-1')
  // The temperature from the previous reply is gone as well, but that alone would account for no
  // more than the updated event.
  poller.processStatusResponse(statusIn('za-1', { location: { ...location, other_mode_zones: { room: 'zr-1' } } }))
  expect(emitted.splice(0)).toEqual(['updated', 'otherModeZonesChanged'])
  poller.processStatusResponse(statusIn('za-1', { location: undefined }))
  expect(emitted.splice(0)).toEqual([])
})

test('exposes the announcements, work request config and past activity of a response', () => {
  const more = {
    announcements: { error: [{ id: 'n1', headline: null }], warning: [] },
    work_order: { tags: [] },
    recent_complaints: [{ name: 'Ada' }],
    location: { ...statusIn('za-1').location, heat_works: 0 },
  }
  poller.processStatusResponse(statusIn('za-1', more))
  expect(poller.getErrorAnnouncements()).toEqual([{ id: 'n1', headline: '', body: '' }])
  expect(poller.getWorkRequestConfig()).toEqual({ zoneID: 'za-1', tags: [] })
  expect(usePastActivity().list).toHaveLength(1)
  expect(poller.getLocationInfo().coolingOnly).toBe(true)
})

test('emits AppLoadError for a failed request only while the location is unknown', async () => {
  server.replies[PATH] = 403
  await poller.checkStatus()
  expect(emitted, 'a 403 has its own dialog').toEqual([])
  server.replies[PATH] = 500
  await poller.checkStatus()
  expect(emitted.splice(0)).toEqual(['AppLoadError'])
  poller.processStatusResponse(statusIn('za-1'))
  // The server still answers 500 here, but now a zone is known, so the failure stays silent and
  // the zone is kept.
  await poller.checkStatus()
  expect(emitted).not.toContain('AppLoadError')
  expect(poller.getLocationInfo().zoneID).toBe('za-1')
})

test('reports the lockout in minutes, and null once it has expired', () => {
  const lockout = (end?: number) => {
    poller.processStatusResponse(statusIn('za-1', { lockout: end }))
    return poller.getLockout()
  }
  // With the server at 1000, an end of 1600 leaves 600 s, or 10 minutes, and 1089 leaves 89 s,
  // reported as 1. An end equal to the server time already counts as expired.
  expect([1600, 1089, 1000, 900, 0, undefined].map(lockout)).toEqual([10, 1, null, null, null, null])
  poller.setComplaintStatus('toohot')
  expect(poller.getZoneStatus().statusDisplayKey).toBe('toohot')
  expect(poller.getLockout(), 'the lockout duration is unknown').toBeNull()
})

test('treats a null zone as missing, and uses the device clock without a server time', () => {
  const location = { zone_id: 'za-1', other_mode_zones: { light: null, room: 'zr-1' } }
  // Without server_time the end is compared with the device clock. The fake clock stands still
  // between these lines, so exactly 600 s remain.
  poller.processStatusResponse(statusIn('za-1', { location, server_time: undefined, lockout: Date.now() / 1000 + 600 }))
  expect(poller.getLocationInfo().otherModeZones).toEqual({ room: 'zr-1' })
  expect(poller.getLockout()).toBe(10)
})

test('treats a body that is not a status as a failure', async () => {
  server.replies[PATH] = 'Please accept our terms'
  await poller.checkStatus()
  expect(emitted).toEqual(['AppLoadError'])
})

test('another zone of the same name counts as a move', () => {
  const air = statusIn('za-1')
  poller.processStatusResponse(air)
  emitted.length = 0
  // The copied location keeps its visname, so the move has to be recognized without a change of
  // name.
  poller.processStatusResponse({ ...air, mode: 'light', location: { ...air.location, zone_id: 'zl-1' } })
  expect(emitted).toEqual(['updated', 'userMoved'])
})

// Unusable coordinates, such as an object without y, cost just that field and not the whole reply.
test.each([null, 7, { x: 1 }])('keeps a zone that has no name and %j as its coordinates', coordinates => {
  poller.processStatusResponse(statusIn('za-1', { location: { zone_id: 'za-1', visname: null, coordinates } }))
  expect(poller.getLocationInfo()).toMatchObject({ zoneID: 'za-1', zoneName: '', coordinates: undefined })
})

test('skips a malformed initiator of a comfort request', () => {
  poller.processStatusResponse(statusIn('za-1', { complaint_status: { initiators: [null, { is_you: true }] } }))
  expect(poller.getZoneStatus().userIsInitiator).toBe(true)
})

test.each(['statusAPIPoller.clearLocation', 'currentBuilding.changed'] as const)(
  '%s makes a poll stale',
  async event => {
    poller.processStatusResponse(statusIn('za-2'))
    // The server would answer this poll with za-1, so seeing that zone afterwards would mean the
    // stale reply was applied. Whether za-2 remains is left open.
    const late = poller.checkStatus()
    emit(event)
    await late
    expect(poller.getLocationInfo().zoneID).not.toBe('za-1')
  },
)

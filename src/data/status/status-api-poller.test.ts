import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { emit, on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useWhereami } from '../place/whereami-store'
import { usePastActivity } from './past-activity-store'
import { StatusAPIPoller } from './status-api-poller'

const PATH = 'GET /building/_current/'
const statusIn = (zone: string, more: object = {}) => ({
  status: ['default'],
  server_time: 1000,
  mode: 'air',
  location: { zone_id: zone, visname: zone, floor: '3', other_mode_zones: {}, coordinates: { x: 1, y: 1 } },
  building: { id: 'b-hq', shortname: 'hq', fullname: 'Birch House' },
  ...more,
})

const told: string[] = []
for (const name of ['LocationInfo.updated', 'LocationInfo.userMoved', 'LocationInfo.otherModeZonesChanged'] as const)
  on(name, () => told.push(name.slice('LocationInfo.'.length)))
on('AppLoadError', () => told.push('AppLoadError'))

let server: ReturnType<typeof fakeServer>
let poller: StatusAPIPoller

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  server = fakeServer({ [PATH]: statusIn('za-1') })
  poller = new StatusAPIPoller()
  told.length = 0
})
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
const asked = () => server.asked.splice(0).length

test('a minute between two questions, ten seconds while the building works on a request', async () => {
  await poller.checkStatus()
  await seconds(0)
  asked()
  await seconds(120)
  expect(asked()).toBe(2)
  poller.processStatusResponse(statusIn('za-1', { status: ['pre-coldblast'] }))
  server.replies[PATH] = statusIn('za-1', { complaint_status: {} })
  await seconds(200)
  expect(asked()).toBe(20)
  server.replies[PATH] = 500
  await seconds(300)
  expect(asked(), 'a silent server is not pressed for long').toBeLessThan(22)
})

test('what is no answer at all does not end the questions', async () => {
  server.replies[PATH] = 'Please accept our terms'
  await poller.checkStatus()
  server.replies[PATH] = statusIn('za-1')
  await seconds(60)
  expect(poller.getLocationInfo().zoneID).toBe('za-1')
})

test('what was asked before a change of zone no longer counts when it is answered', async () => {
  await poller.checkStatus()
  const answerLate = server.answerLate(PATH)
  const late = poller.checkStatus()
  poller.processStatusResponse(statusIn('za-2'))
  answerLate(404)
  await late
  expect(poller.getLocationInfo().zoneID).toBe('za-2')
})

test('what was asked before a request of the user does not take back that they made it', async () => {
  await poller.checkStatus()
  const early = poller.checkStatus()
  poller.setComplaintStatus('toohot')
  await early
  expect(poller.getZoneStatus().statusDisplayKey).toBe('toohot')
})

test('without a zone the questions end, until the user has one again', async () => {
  await poller.checkStatus()
  await seconds(0)
  poller.processStatusResponse(statusIn('za-1', { status: ['pre-coldblast'], lockout: 1600 }))
  server.replies[PATH] = 404
  await poller.checkStatus()
  expect(poller.getLocationInfo()).toEqual({ zoneIsValid: false })
  expect([poller.getZoneStatus(), poller.getLockout()], 'of what was asked there').toEqual([{}, null])
  asked()
  await seconds(600)
  expect(asked()).toBe(0)
  server.replies[PATH] = statusIn('za-2')
  useWhereami().lastZoneId = 'za-2'
  emit('whereami.answered', { lastBuildingId: 'b-hq' })
  await seconds(60)
  expect(poller.getLocationInfo().zoneID).toBe('za-2')
  expect(asked()).toBe(3)
})

test('each change is told for what it is', async () => {
  await poller.checkStatus()
  expect(told.splice(0)).toEqual(['updated', 'userMoved'])
  poller.processStatusResponse(statusIn('za-1'))
  expect(told.splice(0)).toEqual([])
  poller.processStatusResponse(statusIn('za-1', { temperatures: { temperature: 70 } }))
  expect(told.splice(0)).toEqual(['updated'])
  const { location } = statusIn('za-1')
  poller.processStatusResponse(statusIn('za-1', { location: { ...location, other_mode_zones: { room: 'zr-1' } } }))
  expect(told.splice(0)).toEqual(['updated', 'otherModeZonesChanged'])
  poller.processStatusResponse(statusIn('za-1', { location: undefined }))
  expect(told.splice(0)).toEqual([])
})

test('an answer brings what others show of the zone', () => {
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

test('a failure matters only until the user’s place is known', async () => {
  server.replies[PATH] = 403
  await poller.checkStatus()
  expect(told, 'a refusal has its own dialog').toEqual([])
  server.replies[PATH] = 500
  await poller.checkStatus()
  expect(told.splice(0)).toEqual(['AppLoadError'])
  poller.processStatusResponse(statusIn('za-1'))
  await poller.checkStatus()
  expect(told).not.toContain('AppLoadError')
  expect(poller.getLocationInfo().zoneID).toBe('za-1')
})

test('a lock-out ends when it ends', () => {
  const lockout = (end?: number) => {
    poller.processStatusResponse(statusIn('za-1', { lockout: end }))
    return poller.getLockout()
  }
  expect([1600, 1089, 1000, 900, 0, undefined].map(lockout)).toEqual([10, 1, null, null, null, null])
  poller.setComplaintStatus('toohot')
  expect(poller.getZoneStatus().statusDisplayKey).toBe('toohot')
  expect(poller.getLockout(), 'nobody knows for how long').toBeNull()
})

/*
 * These tests run the error screen with real stores, fake timers and mocked services. Failures
 * reach it as `AppLoadError` events, overdue responses or a lost connection, and each adds a
 * reason to a set; the screen shows while that set is not empty and no route is displayed. Store
 * changes take effect through Vue watchers, so a test awaits a tick before it checks their result.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { emit, on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useApp } from '../../data/app/app-store'
import type { LocationDataBuilding } from '../../data/buildings/location-data'
import { useLocationData } from '../../data/buildings/location-data-store'
import { annotatePathBuildings } from '../../data/directions/directions-path'
import { useDirections } from '../../data/directions/directions-store'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useWhereami } from '../../data/place/whereami-store'
import type { InitService } from '../init-service'
import { createFakePhone } from '../phone/fake-phone'
import type { UserService } from '../session/user-service'
import { ConnectivityErrorMsg } from './connectivity-error'

const hasResponse = shallowRef(true)
const updateInfo = vi.fn()
const services = {
  StatusAPIPoller: { checkStatus: vi.fn(), getLocationInfo: () => ({ zoneIsValid: true }) },
  LocationDataService: { tryRefreshAll: vi.fn() },
  CurrentLocationService: { setBuilding: vi.fn() },
}
let screen: ConnectivityErrorMsg

// The order matters: the constructor reads the stores and may start timers at once, so the fake
// clock and a new Pinia must be in place before it runs.
beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  setActivePinia(createPinia())
  hasResponse.value = true
  screen = new ConnectivityErrorMsg(
    createFakePhone(),
    { hasResponse, updateInfo, getUserInfoThen: () => {} } as unknown as UserService,
    { initialize: () => {} } as InitService,
    services as unknown as ConstructorParameters<typeof ConnectivityErrorMsg>[3],
  )
})
/**
 * The tick lets pending watchers start their timers first; otherwise the clock would advance
 * before a timeout exists.
 */
const seconds = async (count: number) => {
  await nextTick()
  await vi.advanceTimersByTimeAsync(count * 1000)
}

test('shows the error after 20 seconds without a response, and hides it when one arrives', async () => {
  hasResponse.value = false
  await seconds(19)
  expect(screen.showMessage).toBe(false)
  await seconds(1)
  expect(screen.showMessage).toBe(true)
  hasResponse.value = true
  await nextTick()
  expect(screen.showMessage).toBe(false)
})

test('keeps the error after a late response if another request has failed', async () => {
  // Polling without known features counts as a missing response, so this starts the 20-second
  // timer.
  useCurrentFeatures().polling = true
  await seconds(20)
  // Without a request URL, status 500 is filed under the reason `OTHER`. The late response removes
  // just the reason of its own request, so the error stays until "Try Again".
  emit('AppLoadError', { 'Error Code': 500 })
  useCurrentFeatures().known = true
  await nextTick()
  expect(screen.showMessage).toBe(true)
  screen.tryAgain()
  expect(screen.showMessage).toBe(false)
  expect(updateInfo).toHaveBeenCalledWith(true)
})

test('retries the first whereami request every 2 seconds, and shows the error after 20', async () => {
  const server = fakeServer({})
  await useWhereami()
    .startPolling()
    .catch(() => {})
  await seconds(20)
  // Requests at 0, 2, 4 and so on up to 20 seconds make 11, and the response timeout expires at
  // that same moment.
  expect([server.requests.length, screen.showMessage]).toEqual([11, true])
  // The path of a recorded request serves as the key, so the next retry gets an answer. It is the
  // 12th request, and polling at the short interval ends with it.
  server.replies[server.requests[0]!] = { lastBuildingId: 'b1' }
  await seconds(10)
  expect([server.requests.length, screen.showMessage]).toEqual([12, false])
  useWhereami().stopPolling()
})

const showBuilding = (id: string) =>
  useLocationData().replaceBuilding({ id, floors: [] } as unknown as LocationDataBuilding, [])
async function setOnLine(onLine: boolean) {
  useApp().onLine = onLine
  await nextTick()
}

test('hides the error of a failed request once that request has succeeded', async () => {
  const restarted = vi.fn()
  onTestFinished(on('onboarding.restart', restarted))
  // Each path becomes a reason of its own, so both requests must succeed before the error goes
  // away.
  for (const path of ['/whereami/', '/location_data/b1']) emit('AppLoadError', { 'Request URL': path })
  emit('whereami.answered', { lastBuildingId: 'b1' })
  // The arrival of 'b2' does not match the reason '/location_data/b1', so the error remains.
  showBuilding('b2')
  await nextTick()
  expect(screen.showMessage).toBe(true)
  showBuilding('b1')
  await nextTick()
  expect([screen.showMessage, restarted.mock.calls.length]).toEqual([false, 1])
})

// The id is recovered from the reason: '/location_data/b2' without its prefix gives 'b2'.
test('"Try Again" requests the building that failed to load', () => {
  emit('AppLoadError', { 'Request URL': '/location_data/b2' })
  screen.tryAgain()
  expect(services.CurrentLocationService.setBuilding).toHaveBeenCalledWith('b2')
})

// In the first case the start is complete, so the error is hidden without new requests. In the
// second, status 0 counts as a network failure too, and the unfinished start is repeated. In the
// third, status 500 leaves a reason that the returning network does not remove.
test.each([
  { when: 'after the start', isStarted: true, failure: undefined, hides: true, retries: false },
  { when: 'during the start', isStarted: false, failure: { 'Error Code': 0 }, hides: true, retries: true },
  { when: 'after another failure', isStarted: true, failure: { 'Error Code': 500 }, hides: false, retries: false },
])('an outage $when: hides the error $hides, retries $retries', async ({ isStarted, failure, hides, retries }) => {
  useCurrentFeatures().known = useWhereami().known = isStarted
  await setOnLine(false)
  if (failure) emit('AppLoadError', failure)
  expect(screen.showMessage).toBe(true)
  await setOnLine(true)
  expect([!screen.showMessage, updateInfo.mock.calls.length > 0]).toEqual([hides, retries])
})

test('shows a toast instead of covering a route, and the error once the route is closed', async () => {
  let toast: string | undefined
  onTestFinished(on('toast.showToast', ({ title }) => void (toast = title)))
  onTestFinished(on('toast.hideToast', () => void (toast = undefined)))
  const waypoints = [{ x: 0, y: 0, prevEdgeType: null, nextEdgeType: null }]
  const leg = {
    id: 'f1',
    buildingId: 'b1',
    name: '1',
    count: 1,
    firstInBuilding: true,
    lastInBuilding: true,
    waypoints,
  }
  const path = annotatePathBuildings({ totalDistance: 1, totalTime: 1, floors: [leg] }, () => undefined)
  // A path in the directions store is what counts as a displayed route.
  useDirections().updatePath({ ...path, isEmergencyExit: true })
  await setOnLine(false)
  expect([screen.showMessage, toast]).toEqual([false, 'Connectivity Error'])
  await setOnLine(true)
  expect(toast).toBeUndefined()
  await setOnLine(false)
  // The outage was recorded as a reason while the route hid the screen, so closing the route
  // reveals the error without a new event.
  useDirections().reset()
  expect(screen.showMessage).toBe(true)
})

// An error without any details also gets the reason `OTHER`, which a sign-in removes together with
// the network reason.
test('clears a load error after a successful sign-in', () => {
  emit('AppLoadError', {})
  expect(screen.showMessage).toBe(true)
  emit('AuthenticateSuccess')
  expect(screen.showMessage).toBe(false)
})

test('shows the error again when the retry also gets no response', async () => {
  hasResponse.value = false
  await seconds(20)
  // The response is still missing, so the watched condition does not change. The retry increases
  // the attempt count, which the same watcher observes, and this starts a new 20-second timer.
  screen.tryAgain()
  expect(screen.showMessage).toBe(false)
  await seconds(20)
  expect(screen.showMessage).toBe(true)
})

/*
 * Runs the real Pinia stores and push functions against a fake phone and a stubbed fetch. The
 * hooks give each test a fresh Pinia, an empty localStorage and a new listener that records opened
 * prompts in order. The tests then drive the prompt queue, the OS notification request, the status
 * check, the building watcher and the location request, and compare the recorded prompts, phone
 * calls and requests with the expected ones.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { on } from '../../base/events'
import { installPhone, type Phone } from '../../base/phone'
import { useCurrentFeatures } from '../features/current-features-store'
import type { LocationDataBuilding } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useAppPermissions } from './app-permissions-store'
import { useDevicePermissionsQueue } from './permissions-queue-store'
import { checkNotificationStatus, fetchAndUpdateToken, followPushPrompt } from './push-notifications'
import { usePushNotifications } from './push-notifications-store'

/**
 * CAN_ASK is an arbitrary marker: the store compares the permission with this very property, so
 * the location rows below must use the same string.
 */
const phone = {
  isMobileApp: true,
  device: { platform: 'iOS' },
  pushPlugin: {
    getToken: vi.fn(),
    requestPermission: vi.fn(),
    getNotificationPermissionStatus: vi.fn(),
  },
  locationPermissions: {
    CAN_ASK: 'can-ask',
    requestLocationPermission: vi.fn().mockResolvedValue('asked'),
    openLocationPermissionSettings: vi.fn(),
  },
}
const fetch = vi.fn()
/**
 * The listener writes to this one array, so it is emptied in place between tests rather than
 * replaced.
 */
const opened: string[] = []
let unsubscribe: () => void

beforeEach(() => {
  setActivePinia(createPinia())
  // Shown prompts and the first location request are remembered in storage, so leftovers would
  // suppress prompts in the next test.
  localStorage.clear()
  // Clears recorded calls but keeps implementations, so the default results set above survive.
  vi.clearAllMocks()
  opened.length = 0
  unsubscribe = on('devicePermissionsQueue.open', prompt => opened.push(prompt))
  phone.device.platform = 'iOS'
  phone.pushPlugin.getToken.mockResolvedValue('t1')
  // A Response body can be read only once, so each test gets its own.
  fetch.mockResolvedValue(new Response('{}'))
  vi.stubGlobal('fetch', fetch)
  installPhone(phone as unknown as Phone)
})
// Without this, listeners would pile up and one prompt would be recorded several times.
afterEach(() => unsubscribe())

test('shows the newest prompt first, each only once, and none while a system dialog is open', () => {
  const queue = useDevicePermissionsQueue()
  queue.setIsSystemDialogOpen('pushNotification')
  queue.appendToCustomModalQueue('notificationPermissionModal')
  queue.appendToCustomModalQueue('cameraPermissionModal')
  expect(opened).toEqual([])
  // Releasing the block pops the last element, the camera prompt. The notification prompt stays
  // queued until the camera prompt is answered.
  queue.setIsSystemDialogOpen(null)
  expect(opened).toEqual(['cameraPermissionModal'])
  queue.setPreviousCustomModal(null)
  // The queue is already empty here, so this answer opens nothing and just frees the slot for the
  // next append.
  queue.setPreviousCustomModal(null)
  // Nothing blocks this prompt, but its storage mark from the first showing makes the queue drop
  // it.
  queue.appendToCustomModalQueue('cameraPermissionModal')
  expect(opened).toEqual(['cameraPermissionModal', 'notificationPermissionModal'])
})

test.each([
  ['allowed', true, 1],
  ['refused', false, 0],
])('when notifications are %s, the next queued prompt opens', async (_what, isAllowed, tokensSent) => {
  // The promise is created when the phone is called, so the rejection has a handler from the
  // start.
  phone.pushPlugin.requestPermission.mockImplementation(() =>
    isAllowed ? Promise.resolve() : Promise.reject(new Error('no')),
  )
  const queue = useDevicePermissionsQueue()
  queue.appendToCustomModalQueue('notificationPermissionModal')
  // Stays queued, because the notification prompt opened at once and is not answered yet.
  // fetchAndUpdateToken has to release it in both rows.
  queue.appendToCustomModalQueue('cameraPermissionModal')
  await fetchAndUpdateToken()
  expect(usePushNotifications().isNotificationStatus).toBe(isAllowed)
  expect(opened).toEqual(['notificationPermissionModal', 'cameraPermissionModal'])
  expect(fetch).toHaveBeenCalledTimes(tokensSent)
})

/**
 * A throw statement cannot stand in an expression, so the table rows call this instead.
 */
const fail = (reason: string) => {
  throw new Error(reason)
}

// An unrecognised error, as in the last row, must leave the previous state alone, while the "not
// granted" error clears only the first flag.
test.each([
  [() => true, true, true],
  [() => 'OK', true, true],
  [() => 'permission not asked', false, false],
  [() => fail('Notifications permission is not granted'), false, true],
  [() => fail('no plugin'), true, true],
])(
  'maps the permission status reported by the phone to the notification state (%#)',
  async (getStatus, shows, wasAsked) => {
    // A throw inside the Promise constructor becomes a rejection, so failing rows behave like a
    // failed phone call.
    phone.pushPlugin.getNotificationPermissionStatus.mockImplementation(
      () => new Promise(resolve => resolve(getStatus())),
    )
    const push = usePushNotifications()
    // The store starts with false. Starting from true shows whether the check cleared the flag or
    // left it untouched.
    push.isNotificationStatus = true
    await checkNotificationStatus()
    expect([push.isNotificationStatus, push.isPermissionAsked]).toEqual([shows, wasAsked])
  },
)

test('offers notifications in buildings with desk check-in, once the location prompt is answered', async () => {
  followPushPrompt()
  const enter = async (building: Partial<LocationDataBuilding>) => {
    useLocationData().replaceBuilding({ floors: [], ...building } as unknown as LocationDataBuilding, [])
    // Watch callbacks run asynchronously, so the count is read after a tick.
    await nextTick()
    return opened.length
  }
  useCurrentFeatures().replace({ indoorPosition: { building: true } })
  // The first building has no desk check-in. The second has it, but the location prompt is still
  // unanswered, so neither offers anything.
  expect([await enter({}), await enter({ hasDeskCheckin: true })]).toEqual([0, 0])
  useAppPermissions().setPermissions({ maybeLater: true })
  await nextTick()
  expect(opened).toEqual(['notificationPermissionModal'])
  // The remaining options are copied from the recorded call itself, so this really checks the URL,
  // the body and that there was one request.
  expect(fetch).toHaveBeenCalledExactlyOnceWith('/firebase/update/user/device/', {
    ...(fetch.mock.calls[0]![1] as object),
    body: '{"platform":"ios","token":"t1"}',
  })
})

// With false on iOS, the first call asks and stores a mark, and the second finds the mark and
// opens the settings. CAN_ASK asks both times, whatever the mark says.
test.each([
  ['iOS', false, ['ask', 'settings']],
  ['iOS', 'can-ask', ['ask', 'ask']],
  ['iOS', 'denied', ['settings', 'settings']],
  ['Android', false, ['settings', 'settings']],
])('on %s the location permission "%s" leads to %j', async (platform, permission, expected) => {
  phone.device.platform = platform
  const taken: string[] = []
  // Both fakes write to one array, so the order of the calls can be compared too.
  phone.locationPermissions.requestLocationPermission.mockImplementation(() => Promise.resolve(taken.push('ask')))
  phone.locationPermissions.openLocationPermissionSettings.mockImplementation(() => taken.push('settings'))
  const permissions = useAppPermissions()
  permissions.setPermissions({ locationPermission: permission })
  await permissions.openLocationPermission()
  await permissions.openLocationPermission()
  expect(taken).toEqual(expected)
})

/*
 * Checks that the device phone makes the right native plugin calls and turns their callbacks into
 * the expected results. A proxy replaces the bridge: each plugin call is written to `calls` as
 * text and answered from `results`, and the tests compare the log as well as the returned value.
 * Some phone methods wait for `deviceready`, so tests of those methods create the phone first and
 * dispatch the event afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { inAppBrowserOptions, type Phone } from '../../base/phone'
import type { DeviceBridge } from './device-bridge'
import { devicePhone } from './device-phone'

let calls: string[] = []
/** The arguments that each plugin method passes to its first (success) callback. */
const results: Record<string, unknown[]> = {
  'dialogs.confirm': [2],
  'nativeRequest.get': [{ data: '{"status":"success"}' }],
  'intune.login': ['a-token'],
  'cookies.getCookieValue': [{ cookieValue: 'c1' }],
  'safariViewController.show': [{ event: 'closed' }],
  'qrScanner.prepare': ['no camera', null],
  'qrScanner.getStatus': [{ authorized: false, denied: true }],
  'qrScanner.scan': [null, 'https://birch.test/v1/qrcode/1'],
}

/**
 * Reading any property except `CAN_ASK` yields a recording function, so a newly used plugin method
 * needs an entry in `results` only if its reply must differ from 'yes'.
 */
function plugin(name: string): object {
  return new Proxy(
    {},
    {
      get: (_, method: string) =>
        method === 'CAN_ASK'
          ? 'can-ask'
          : (...details: unknown[]) => {
              const call = `${name}.${method}`
              // Callbacks are left out of the log, which keeps only data. For example,
              // `confirm('Sure?')` is logged as `dialogs.confirm "Sure?"`.
              const args = details.filter(detail => typeof detail !== 'function')
              calls.push([call, ...args.map(detail => JSON.stringify(detail))].join(' '))
              const callback = details.find(detail => typeof detail === 'function') as
                ((...a: unknown[]) => void) | undefined
              // The functions given to an opened browser are event listeners rather than success
              // callbacks, so they are logged but not run.
              if (!name.endsWith('browser')) callback?.(...(results[call] ?? ['yes']))
              // The phone adds listeners to whatever `open` returns, so that must be a recorder
              // too. Its calls are logged under the name `browser`.
              if (method === 'open') return plugin('browser')
              // This method returns a promise where the others take callbacks, so its reply cannot
              // come from `results`.
              return method === 'getNotificationPermissionStatus' ? Promise.resolve('OK') : undefined
            },
    },
  )
}
const device = { uuid: 'u1', platform: 'iOS', version: '17' }
/**
 * `device` is the one shared, mutable object here, so a test can switch platform by assigning
 * `device.platform`.
 */
const bridge = new Proxy({ device }, { get: (own, name: string) => (name === 'device' ? own.device : plugin(name)) })

// Undoes the Android test's platform change as well as emptying the log. Entries changed in
// `results` are not restored.
beforeEach(() => {
  calls = []
  device.platform = 'iOS'
})

// Each row holds a title, the phone call, the expected log and the expected result. Rows without a
// fourth item expect `undefined`.
test.each<[string, (phone: Phone) => unknown, string[], unknown?]>([
  ['alert', phone => phone.alert('Hello', 'Auralo', 'Upgrade'), ['dialogs.alert "Hello" "Auralo" "Upgrade"']],
  ['confirm', phone => phone.confirm('Sure?'), ['dialogs.confirm "Sure?"'], false],
  [
    'system browser',
    phone => phone.openInSystemBrowser('https://a.test'),
    ['inAppBrowser.open "https://a.test" "_system" ""'],
  ],
  [
    'another app',
    phone => phone.launchApp('edge:x', 'com.edge'),
    ['canLaunch', 'launch'].map(method => `appLauncher.${method} {"uri":"edge:x","packageName":"com.edge"}`),
    true,
  ],
  [
    'in-app browser',
    phone => phone.openInAppBrowser('https://a.test', 'zoom=no', {}).go('https://b.test/"'),
    [
      'inAppBrowser.open "https://a.test" "_blank" "zoom=no"',
      ...['loadstart', 'loadstop', 'loaderror', 'exit'].map(name => `browser.addEventListener "${name}"`),
      'browser.executeScript {"code":"location.href = \\"https://b.test/\\\\\\"\\""}',
    ],
  ],
  [
    'Safari view',
    phone => phone.safariView.show('https://a.test'),
    ['safariViewController.show {"url":"https://a.test","hidden":false,"animated":true}'],
  ],
  [
    'native request',
    phone => phone.nativeRequest!('https://a.test'),
    ['nativeRequest.get "https://a.test"'],
    { status: 'success' },
  ],
  [
    'Intune',
    phone => phone.intune.signIn({ email: 'a@b.c', clientId: '1', clientSecret: '2', tenantId: '3' }),
    ['intune.login "a@b.c" "1" "2" "3"'],
    { token: 'a-token', restartRequired: false },
  ],
  [
    'cookie',
    phone => phone.cookie('https://a.test', 'csrftoken'),
    ['cookies.getCookieValue "https://a.test" "csrftoken"'],
    'c1',
  ],
  [
    'location permission',
    phone => phone.locationPermissions.requestLocationPermission(),
    ['locationPermissions.requestLocationPermission'],
    'yes',
  ],
  [
    'location services',
    phone => phone.locationPermissions.isEnabled(),
    ['locationPermissions.locationServicesEnabled'],
    'yes',
  ],
  [
    'camera permission denied',
    phone => phone.qrScanner.checkCameraPermission(),
    ['qrScanner.prepare', 'qrScanner.getStatus'],
    { authorized: false, denied: true },
  ],
  ['scan', phone => phone.qrScanner.scan(), ['qrScanner.scan'], 'https://birch.test/v1/qrcode/1'],
  ['push permission', phone => phone.pushPlugin.requestPermission(), ['push.grantPermission']],
  [
    'push status',
    phone => phone.pushPlugin.getNotificationPermissionStatus(),
    ['permissionStatus.getNotificationPermissionStatus'],
    'OK',
  ],
])('%s: calls the native plugin and returns its result', async (_name, invoke, expected, result) => {
  const phone = devicePhone(bridge as unknown as DeviceBridge)
  // Must follow `devicePhone`, which adds the listener for this event. Without it, the location
  // rows would wait forever.
  document.dispatchEvent(new Event('deviceready'))
  expect(await invoke(phone)).toEqual(result)
  expect(calls).toEqual(expected)
})

test('on Android, uses the Android variants of Intune sign-in, push status and browser options', async () => {
  device.platform = 'Android'
  // Android replies with an object instead of a bare token. This entry stays changed afterwards,
  // so the table's Intune row, which expects a string reply, has to run earlier.
  results['intune.login'] = [{ token: 'a-token', initialLogin: true }]
  const phone = devicePhone(bridge as unknown as DeviceBridge)
  const credentials = { email: '', clientId: '', clientSecret: '', tenantId: '' }
  expect(await phone.intune.signIn(credentials)).toEqual({ token: 'a-token', restartRequired: true })
  expect(await phone.pushPlugin.getNotificationPermissionStatus()).toBe('yes')
  // The last log entry shows which plugin answered: `push` on Android, but `permissionStatus` in
  // the table's iOS row.
  expect(calls.at(-1)).toBe('push.hasPermission')
  expect(inAppBrowserOptions(device)).toContain('hideurlbar=yes')
})

test('permission queries wait for the deviceready event', async () => {
  const phone = devicePhone(bridge as unknown as DeviceBridge)
  const onResult = vi.fn()
  void phone.locationPermissions.isEnabled().then(onResult)
  // A timer fires only after the pending promise callbacks have run, so a query that did not wait
  // would have reported by now.
  await new Promise(resolve => setTimeout(resolve))
  expect(onResult).not.toHaveBeenCalled()
  document.dispatchEvent(new Event('deviceready'))
  // The result passes through several promise steps after the event, so it is not there yet when
  // `dispatchEvent` returns.
  await vi.waitFor(() => expect(onResult).toHaveBeenCalledWith('yes'))
})

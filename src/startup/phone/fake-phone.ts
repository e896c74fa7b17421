import { http } from '../../base/http'
import type { BrowserEvents, Phone } from '../../base/phone'
import { browserPhone } from './browser-phone'
import { openFakeBrowser } from './fake-in-app-browser'
import { createFakeSensors, type SensorControls, type SensorScript } from './fake-sensors'

type PluginCall =
  | 'ready'
  | 'managedConfiguration'
  | 'alert'
  | 'confirm'
  | 'cookie'
  | 'clearCookies'
  | 'clearCache'
  | 'takePhoto'
  | 'safariAvailable'
  | 'safariShow'
  | 'intuneSignIn'
  | 'requestLocation'
  | 'camera'
  | 'scan'
  | 'launchApp'
  | 'requestPush'
  | 'pushStatus'
  | 'pushToken'

/** A 1 x 1 violet PNG, in base64. */
const PHOTO = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAADElEQVR4nGOI8j4CAAJsAWoLyEBJAAAAAElFTkSuQmCC'

/** The scripted result of a plugin call. By default a call resolves immediately. */
interface ScriptedResult {
  value?: unknown
  error?: string
  /** Milliseconds. */
  delay?: number
  never?: boolean
}

export interface PhoneScript extends SensorScript {
  device?: Partial<Phone['device']>
  results?: Partial<Record<PluginCall, ScriptedResult>>
}

export interface FakePhone extends Phone, SensorControls {
  /** The app's calls to the phone, in order. */
  readonly calls: (readonly [name: string, ...details: unknown[]])[]
  /** Overrides the results of later plugin calls. */
  script(results: PhoneScript['results']): void
  pressBack(): void
  resume(): void
  /** Simulates the OS passing a deep link to the app. */
  openLink(url: string): void
  /** The handlers of the last opened in-app browser, so that tests can fire its events. */
  browser: BrowserEvents | undefined
}

declare global {
  /** End-to-end tests set `phoneScript` before the page loads, and use `activeFakePhone` afterwards. */
  var phoneScript: PhoneScript | undefined
  var activeFakePhone: FakePhone | undefined
}

/** A page cannot read another origin's cookies, so the demo building has an endpoint that returns them. */
async function readCookie(server: string, name: string): Promise<string> {
  const reply = await fetch(`${server}/__demo-phone/cookie/${name}`, { credentials: 'include' })
  if (!reply.ok) throw new Error(`no cookie ${name}`)
  return reply.text()
}

/** A page cannot clear another origin's cookies; logging out on the server has the same effect. */
async function clearCookies(): Promise<void> {
  await fetch(`${http.server}/logout/`, { credentials: 'include' })
}

/** A scriptable `Phone` for tests and for running the phone build in a desktop browser. */
export function createFakePhone(
  { device, results = {}, ...sensorScript }: PhoneScript = {},
  showsBrowser = false,
): FakePhone {
  const calls: (readonly [string, ...unknown[]])[] = []
  const script = { ...results }
  const listeners = { back: [] as (() => void)[], resume: new Set<() => void>(), link: [] as ((url: string) => void)[] }
  /** Links opened before a listener was added. A real phone also queues the link that launched the app. */
  const queuedLinks: string[] = []

  function callPlugin<T>(name: PluginCall, fallback: T | (() => T | Promise<T>), ...details: unknown[]): Promise<T> {
    calls.push([name, ...details])
    const { value, error, delay, never } = script[name] ?? {}
    return new Promise((resolve, reject) => {
      if (never) return
      const settle = () => {
        if (error !== undefined) reject(new Error(error))
        else if (value !== undefined) resolve(value as T)
        else resolve(typeof fallback === 'function' ? (fallback as () => T)() : fallback)
      }
      if (delay) setTimeout(settle, delay)
      else settle()
    })
  }
  const recordCall =
    (name: string) =>
    (...details: unknown[]) =>
      void calls.push([name, ...details])

  const ready = callPlugin('ready', undefined)
  let deviceInfo = { uuid: '', platform: '', version: '' }
  void ready.then(() => (deviceInfo = { uuid: 'fake-phone', platform: 'iOS', version: '17.4', ...device }))

  const phone: FakePhone = {
    isMobileApp: true,
    ready,
    get device() {
      return deviceInfo
    },
    managedConfiguration: () => callPlugin('managedConfiguration', {}),
    alert: (message, title, button) => callPlugin('alert', () => browserPhone.alert(message), message, title, button),
    confirm: message => callPlugin('confirm', () => browserPhone.confirm(message), message),
    cookie: (server, name) => callPlugin('cookie', () => readCookie(server, name), server, name),
    clearCookies: () => callPlugin('clearCookies', clearCookies),
    clearCache: () => callPlugin('clearCache', undefined),
    takePhoto: () => callPlugin('takePhoto', PHOTO),
    exitApp: recordCall('exitApp'),
    openInSystemBrowser: recordCall('openInSystemBrowser'),
    launchApp: (url, packageName) => callPlugin('launchApp', true, url, packageName),
    openInAppBrowser(url, options, handlers) {
      calls.push(['openInAppBrowser', url])
      phone.browser = handlers
      if (showsBrowser) return openFakeBrowser(url, options, handlers)
      const exit = () => handlers.exit?.()
      return { show: recordCall('show'), close: exit, go: recordCall('go'), setGlobals: recordCall('setGlobals') }
    },
    safariView: {
      isAvailable: () => callPlugin('safariAvailable', false),
      show: url => callPlugin('safariShow', undefined, url),
      hide: recordCall('safariHide'),
    },
    intune: {
      signIn: credentials =>
        callPlugin('intuneSignIn', { token: credentials.clientSecret, restartRequired: false }, credentials),
      restart: recordCall('restart'),
    },
    ...createFakeSensors(sensorScript, {
      recordCall,
      promptForLocation: () => callPlugin('requestLocation', 'when-in-use'),
      isAndroid: () => deviceInfo.platform === 'Android',
    }),
    qrScanner: {
      checkCameraPermission: () => callPlugin('camera', { authorized: true, denied: false }),
      show: () => callPlugin('camera', { authorized: true, denied: false }),
      // Never resolves unless a result is scripted.
      scan: () => callPlugin('scan', () => new Promise<string>(() => {})),
      getStatus: () => callPlugin('camera', { authorized: true, denied: false }),
      openSettings: recordCall('openSettings'),
      destroy: recordCall('destroyScanner'),
    },
    pushPlugin: {
      requestPermission: () => callPlugin('requestPush', undefined),
      getNotificationPermissionStatus: () => callPlugin('pushStatus', 'permission not asked'),
      getToken: () => callPlugin('pushToken', 'fake-push-token'),
    },
    setPrivacyScreen: recordCall('setPrivacyScreen'),
    lockOrientation: recordCall('lockOrientation'),
    onBackButton: pressed => void listeners.back.push(pressed),
    onResume(resumed) {
      listeners.resume.add(resumed)
      return () => listeners.resume.delete(resumed)
    },
    onLink(opened) {
      listeners.link.push(opened)
      queuedLinks.splice(0).forEach(opened)
    },
    browser: undefined,
    calls,
    script: changes => void Object.assign(script, changes),
    pressBack: () => listeners.back.forEach(listener => listener()),
    resume: () => listeners.resume.forEach(listener => listener()),
    openLink(url) {
      if (listeners.link.length) listeners.link.forEach(listener => listener(url))
      else queuedLinks.push(url)
    },
  }
  return phone
}

/** Creates the page's fake phone from `phoneScript` and exposes it to end-to-end tests. */
export const fakePhone = () =>
  (globalThis.activeFakePhone = createFakePhone(globalThis.phoneScript ?? { walks: true }, true))

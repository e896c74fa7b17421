import { http } from '../../base/http'
import type { BrowserEvents, Phone } from '../../base/phone'
import { browserPhone } from './browser-phone'
import { openFakeBrowser } from './fake-in-app-browser'

type Question =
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
  | 'locationPermission'
  | 'locationEnabled'
  | 'requestLocation'
  | 'camera'
  | 'scan'
  | 'launchApp'
  | 'requestPush'
  | 'pushStatus'
  | 'pushToken'

/** A single violet dot. */
const PHOTO = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAADElEQVR4nGOI8j4CAAJsAWoLyEBJAAAAAElFTkSuQmCC'

/** How a plugin answers: at once with a value unless told otherwise. */
interface Answer {
  value?: unknown
  refuse?: string
  /** Milliseconds. */
  delay?: number
  never?: boolean
}

export interface PhoneScript {
  device?: Partial<Phone['device']>
  answers?: Partial<Record<Question, Answer>>
}

export interface FakePhone extends Phone {
  /** What the app asked of the phone, in order. */
  readonly calls: (readonly [name: string, ...details: unknown[]])[]
  /** Changes how the next questions are answered. */
  script(answers: PhoneScript['answers']): void
  pressBack(): void
  resume(): void
  /** Somebody opens a link that the system hands to the app. */
  openLink(url: string): void
  /** What happens in the browser over the app, for tests that show none. */
  browser: BrowserEvents | undefined
}

declare global {
  /** A browser test scripts the phone before the page starts, and finds it here afterwards. */
  var phoneScript: PhoneScript | undefined
  var playedPhone: FakePhone | undefined
}

/** A page cannot read the cookies of another server, but the demo building tells them to this phone. */
async function readCookie(server: string, name: string): Promise<string> {
  const reply = await fetch(`${server}/__demo-phone/cookie/${name}`, { credentials: 'include' })
  if (!reply.ok) throw new Error(`no cookie ${name}`)
  return reply.text()
}

/** Nor can it clear them; that the server forgets the session comes to the same. */
async function clearCookies(): Promise<void> {
  await fetch(`${http.server}/logout/`, { credentials: 'include' })
}

/** Stands for a phone where there is none: the phone build in a desktop browser, and tests. */
export function createFakePhone({ device, answers = {} }: PhoneScript = {}, showsBrowser = false): FakePhone {
  const calls: (readonly [string, ...unknown[]])[] = []
  const script = { ...answers }
  const listeners = { back: [] as (() => void)[], resume: new Set<() => void>(), link: [] as ((url: string) => void)[] }
  /** Like a phone, it keeps the link that has opened the app. */
  const unheard: string[] = []

  function ask<T>(question: Question, usual: T | (() => T | Promise<T>), ...details: unknown[]): Promise<T> {
    calls.push([question, ...details])
    const { value, refuse, delay, never } = script[question] ?? {}
    return new Promise((resolve, reject) => {
      if (never) return
      const answer = () => {
        if (refuse !== undefined) reject(new Error(refuse))
        else if (value !== undefined) resolve(value as T)
        else resolve(typeof usual === 'function' ? (usual as () => T)() : usual)
      }
      if (delay) setTimeout(answer, delay)
      else answer()
    })
  }
  const note =
    (name: string) =>
    (...details: unknown[]) =>
      void calls.push([name, ...details])

  const ready = ask('ready', undefined)
  let known = { uuid: '', platform: '', version: '' }
  void ready.then(() => (known = { uuid: 'fake-phone', platform: 'iOS', version: '17.4', ...device }))

  const phone: FakePhone = {
    isMobileApp: true,
    ready,
    get device() {
      return known
    },
    managedConfiguration: () => ask('managedConfiguration', {}),
    alert: (message, title, button) => ask('alert', () => browserPhone.alert(message), message, title, button),
    confirm: message => ask('confirm', () => browserPhone.confirm(message), message),
    cookie: (server, name) => ask('cookie', () => readCookie(server, name), server, name),
    clearCookies: () => ask('clearCookies', clearCookies),
    clearCache: () => ask('clearCache', undefined),
    takePhoto: () => ask('takePhoto', PHOTO),
    exitApp: note('exitApp'),
    openInSystemBrowser: note('openInSystemBrowser'),
    launchApp: (url, packageName) => ask('launchApp', true, url, packageName),
    openInAppBrowser(url, options, handlers) {
      calls.push(['openInAppBrowser', url])
      phone.browser = handlers
      if (showsBrowser) return openFakeBrowser(url, options, handlers)
      const exit = () => handlers.exit?.()
      return { show: note('show'), close: exit, go: note('go'), setGlobals: note('setGlobals') }
    },
    safariView: {
      isAvailable: () => ask('safariAvailable', false),
      show: url => ask('safariShow', undefined, url),
      hide: note('safariHide'),
    },
    intune: {
      signIn: who => ask('intuneSignIn', { token: who.clientSecret, restartRequired: false }, who),
      restart: note('restart'),
    },
    locationPermissions: {
      CAN_ASK: 'can-ask',
      locationPermissionStatus: () => ask('locationPermission', 'can-ask'),
      isEnabled: () => ask('locationEnabled', true),
      enable: note('enableLocation'),
      requestLocationPermission: () => ask('requestLocation', 'when-in-use'),
      openLocationPermissionSettings: note('openLocationPermissionSettings'),
      listenLocationPermissionChange: note('listenLocationPermissionChange'),
      listenLocationStatusChange: note('listenLocationStatusChange'),
    },
    qrScanner: {
      checkCameraPermission: () => ask('camera', { authorized: true, denied: false }),
      show: () => ask('camera', { authorized: true, denied: false }),
      // Nobody holds a code before this camera.
      scan: () => ask('scan', () => new Promise<string>(() => {})),
      getStatus: () => ask('camera', { authorized: true, denied: false }),
      openSettings: note('openSettings'),
      destroy: note('destroyScanner'),
    },
    pushPlugin: {
      requestPermission: () => ask('requestPush', undefined),
      getNotificationPermissionStatus: () => ask('pushStatus', 'permission not asked'),
      getToken: () => ask('pushToken', 'fake-push-token'),
    },
    setPrivacyScreen: note('setPrivacyScreen'),
    lockOrientation: note('lockOrientation'),
    onBackButton: pressed => void listeners.back.push(pressed),
    onResume(resumed) {
      listeners.resume.add(resumed)
      return () => listeners.resume.delete(resumed)
    },
    onLink(opened) {
      listeners.link.push(opened)
      unheard.splice(0).forEach(opened)
    },
    browser: undefined,
    calls,
    script: changes => void Object.assign(script, changes),
    pressBack: () => listeners.back.forEach(listener => listener()),
    resume: () => listeners.resume.forEach(listener => listener()),
    openLink(url) {
      if (listeners.link.length) listeners.link.forEach(listener => listener(url))
      else unheard.push(url)
    },
  }
  return phone
}

/** The phone of this page, as a browser test has scripted it. */
export const fakePhone = () => (globalThis.playedPhone = createFakePhone(globalThis.phoneScript, true))

import { emit } from '../../../base/events'
import { http, request } from '../../../base/http'
import type { InAppBrowser, Phone } from '../../../base/phone'
import { settings } from '../../../base/settings'
import { t } from '../../../base/translator'
import { changeServer, keepServer } from '../../server-address'
import { texts } from '../../texts'
import type { SignInFacts } from './addresses'
import type { SignIn, SignInCommand, SignInEvent } from './sign-in'
import { step } from './sign-in-flow'

const LOAD_TIMEOUT = 25000
/** The two browsers must not open over each other. */
const CHANGE_OF_BROWSER = 500

type Commands = { [C in SignInCommand['do']]: (command: Extract<SignInCommand, { do: C }>) => void }

/** Does what the sign-in asks for, and tells it what happens in the browsers. */
export class SignInBrowser {
  managed = { server: '', email: '' }
  #state: Omit<SignIn, 'server'> = { isSignedIn: false, inLoginFlow: false, restarts: 0, isSafariShown: false }
  #browser: InAppBrowser | undefined
  #loadTimer: number | undefined
  #safariTimer: number | undefined

  constructor(
    private readonly phone: Phone,
    private readonly signedIn: () => void,
  ) {}

  get isSignedIn() {
    return this.#state.isSignedIn
  }

  readonly happen = (event: SignInEvent) => {
    const facts: SignInFacts = {
      platform: this.phone.device.platform,
      appVersion: settings.appVersion,
      initialServer: settings.initialServerURL,
      serviceDomain: settings.corporateSiteDomain,
      managedServer: this.managed.server,
      managedEmail: this.managed.email,
    }
    const [state, commands] = step({ ...this.#state, server: http.server }, event, facts)
    this.#state = state
    for (const command of commands) (this.#commands[command.do] as (command: SignInCommand) => void)(command)
  }

  readonly #commands: Commands = {
    openBrowser: ({ url, options, showAfter }) => this.#open(url, options, showAfter),
    goTo: ({ url }) => this.#browser?.go(url),
    closeBrowser: () => {
      clearTimeout(this.#loadTimer)
      const browser = this.#browser
      // Forgotten first: its "exit" must not count as the user's.
      this.#browser = undefined
      browser?.close()
    },
    tellPage: () =>
      this.#browser?.setGlobals({
        inAuraloAppBrowser: true,
        auraloPlatform: this.phone.device.platform,
        auraloAppVersion: settings.appVersion,
        auraloAppBuild: settings.appBuild,
      }),
    waitForLoad: () => {
      clearTimeout(this.#loadTimer)
      this.#loadTimer = window.setTimeout(() => this.happen({ type: 'loadTimedOut' }), LOAD_TIMEOUT)
    },
    stopWaiting: () => clearTimeout(this.#loadTimer),
    showSafari: ({ url }) => {
      this.#safariTimer = window.setTimeout(() => void this.#showSafari(url), CHANGE_OF_BROWSER)
    },
    hideSafari: () => {
      clearTimeout(this.#safariTimer)
      this.phone.safariView.hide()
    },
    authenticate: ({ url, isNative }) => void this.#authenticate(url, isNative),
    useServer: ({ server }) => changeServer(server),
    keepServer: ({ server }) => keepServer(server),
    logOutOf: ({ server }) => void fetch(`${server}/logout/`, { credentials: 'include' }).catch(() => {}),
    ask: ({ host, yes, no }) =>
      void this.phone.confirm(t(texts.signInTo, { host })).then(agreed => this.happen(agreed ? yes : no)),
    later: ({ after, event }) => void setTimeout(() => this.happen(event), after),
    openAppLink: ({ url }) => globalThis.handleOpenURL?.(url),
    restartApp: () => this.phone.intune.restart(),
    enter: () => this.signedIn(),
    fail: ({ code, url }) =>
      emit('AppLoadError', {
        'Error Message': 'Unhandled In App Browser load error',
        'Error Code': code,
        'Request URL': url,
      }),
  }

  #open(url: string, options: string, showAfter?: number) {
    /** A browser that was left still sends its last events. */
    const unlessLeft = (event: SignInEvent) => {
      if (this.#browser === browser) this.happen(event)
    }
    const browser = this.phone.openInAppBrowser(url, options, {
      loadStart: url => unlessLeft({ type: 'loadStarted', url }),
      loadStop: url => unlessLeft({ type: 'loadStopped', url }),
      loadError: (url, code) => unlessLeft({ type: 'loadFailed', url, code }),
      exit: () => unlessLeft({ type: 'browserClosed' }),
    })
    this.#browser = browser
    if (showAfter) setTimeout(() => this.#browser === browser && browser.show(), showAfter)
  }

  async #showSafari(url: string) {
    const { safariView } = this.phone
    try {
      if (!(await safariView.isAvailable())) throw new Error('there is no second browser')
      await safariView.show(url)
      this.happen({ type: 'safariClosed' })
    } catch {
      this.happen({ type: 'safariFailed', url })
    }
  }

  async #authenticate(url: string, isNative: boolean) {
    const { nativeRequest } = this.phone
    const asked = isNative && nativeRequest ? nativeRequest(url) : request('host', 'GET', url.slice(http.server.length))
    // Whatever goes wrong, the same address in the browser shows why.
    const reply = await asked.catch(() => undefined)
    this.happen({ type: 'answered', url, reply, isNative: isNative && nativeRequest !== undefined })
  }
}

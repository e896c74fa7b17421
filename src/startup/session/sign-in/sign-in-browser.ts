/*
 * Connects the pure `step` function to the device: browser callbacks, timers, replies and dialog
 * answers become events, and the returned commands open pages, change servers or report to the
 * caller. One round merges the stored state with the current server, stores the result and runs
 * the commands in order. Some commands dispatch again later, so a sign-in is a chain of such
 * rounds. The browser handle and timer ids stay here, outside the state.
 */
import { emit } from '../../../base/events'
import { http, request } from '../../../base/http'
import type { InAppBrowser, Phone } from '../../../base/phone'
import { settings } from '../../../base/settings'
import { t } from '../../../base/translator'
import { changeServer, persistServer } from '../../server-address'
import { texts } from '../../texts'
import type { SignInFacts } from './addresses'
import type { SignIn, SignInCommand, SignInEvent } from './sign-in'
import { step } from './sign-in-flow'

const LOAD_TIMEOUT = 25000
/** In ms. Lets the in-app browser finish closing before the Safari view opens. */
const BROWSER_SWITCH_DELAY = 500

/**
 * Maps each command name to a handler for exactly that member of the union, so a new command
 * without a handler does not compile.
 */
type Commands = { [C in SignInCommand['do']]: (command: Extract<SignInCommand, { do: C }>) => void }

/** Drives the sign-in state machine (`step`): feeds it browser events and executes the commands that it returns. */
export class SignInBrowser {
  /**
   * Read anew on each dispatch, so a change applies from the next event on.
   */
  managed = { server: '', email: '' }
  /**
   * `server` is left out because `http.server` is the source of truth for it.
   */
  #state: Omit<SignIn, 'server'> = { isSignedIn: false, inLoginFlow: false, restarts: 0, isSafariShown: false }
  #browser: InAppBrowser | undefined
  #loadTimer: number | undefined
  #safariTimer: number | undefined

  constructor(
    private readonly phone: Phone,
    private readonly signedIn: () => void,
    private readonly checkSession: () => void,
  ) {}

  get isSignedIn() {
    return this.#state.isSignedIn
  }

  readonly dispatch = (event: SignInEvent) => {
    const facts: SignInFacts = {
      platform: this.phone.device.platform,
      appVersion: settings.appVersion,
      initialServer: settings.initialServerURL,
      serviceDomain: settings.corporateSiteDomain,
      managedServer: this.managed.server,
      managedEmail: this.managed.email,
    }
    // `server` comes after the spread, so it overrides the copy that an earlier `step` result left
    // in the state.
    const [state, commands] = step({ ...this.#state, server: http.server }, event, facts)
    // Stored before the commands run: a command that dispatches synchronously must see the new
    // state, and its own result must not be overwritten afterwards.
    this.#state = state
    for (const command of commands) (this.#commands[command.do] as (command: SignInCommand) => void)(command)
  }

  readonly #commands: Commands = {
    openBrowser: ({ url, options, showAfter }) => this.#open(url, options, showAfter),
    goTo: ({ url }) => this.#browser?.go(url),
    closeBrowser: () => {
      clearTimeout(this.#loadTimer)
      const browser = this.#browser
      // Cleared before closing, so that the "exit" event is not taken for the user closing the browser.
      this.#browser = undefined
      browser?.close()
    },
    setPageGlobals: () =>
      this.#browser?.setGlobals({
        inAuraloAppBrowser: true,
        auraloPlatform: this.phone.device.platform,
        auraloAppVersion: settings.appVersion,
        auraloAppBuild: settings.appBuild,
      }),
    // The flow sends this only with `openBrowser`. Clearing first keeps a single timer when a
    // browser is replaced.
    waitForLoad: () => {
      clearTimeout(this.#loadTimer)
      this.#loadTimer = window.setTimeout(() => this.dispatch({ type: 'loadTimedOut' }), LOAD_TIMEOUT)
    },
    stopWaiting: () => clearTimeout(this.#loadTimer),
    showSafari: ({ url }) => {
      this.#safariTimer = window.setTimeout(() => void this.#showSafari(url), BROWSER_SWITCH_DELAY)
    },
    // Covers both cases: the view may still be waiting for its timer, or may already be visible.
    hideSafari: () => {
      clearTimeout(this.#safariTimer)
      this.phone.safariView.hide()
    },
    authenticate: ({ url, isNative }) => void this.#authenticate(url, isNative),
    useServer: ({ server }) => changeServer(server),
    keepServer: ({ server }) => persistServer(server),
    logOutOf: ({ server }) => void fetch(`${server}/logout/`, { credentials: 'include' }).catch(() => {}),
    // The flow supplies both follow-up events in advance, so the answer alone decides which one is
    // dispatched.
    ask: ({ host, yes, no }) =>
      void this.phone.confirm(t(texts.signInTo, { host })).then(agreed => this.dispatch(agreed ? yes : no)),
    // These timers are never cancelled, so the event meets whatever state holds by then.
    later: ({ after, event }) => void setTimeout(() => this.dispatch(event), after),
    openAppLink: ({ url }) => globalThis.handleOpenURL?.(url),
    restartApp: () => this.phone.intune.restart(),
    enter: () => this.signedIn(),
    checkSession: () => this.checkSession(),
    // After a timeout both `code` and `url` are undefined, because no load error supplied them.
    fail: ({ code, url }) =>
      emit('AppLoadError', {
        'Error Message': 'Unhandled In App Browser load error',
        'Error Code': code,
        'Request URL': url,
      }),
  }

  #open(url: string, options: string, showAfter?: number) {
    /** Ignores late events from a browser that has been closed or replaced. */
    const dispatchIfCurrent = (event: SignInEvent) => {
      if (this.#browser === browser) this.dispatch(event)
    }
    const browser = this.phone.openInAppBrowser(url, options, {
      loadStart: url => dispatchIfCurrent({ type: 'loadStarted', url }),
      loadStop: url => dispatchIfCurrent({ type: 'loadStopped', url }),
      loadError: (url, code) => dispatchIfCurrent({ type: 'loadFailed', url, code }),
      exit: () => dispatchIfCurrent({ type: 'browserClosed' }),
    })
    this.#browser = browser
    // The identity check skips a browser that was closed or replaced during the delay.
    if (showAfter) setTimeout(() => this.#browser === browser && browser.show(), showAfter)
  }

  async #showSafari(url: string) {
    const { safariView } = this.phone
    try {
      if (!(await safariView.isAvailable())) throw new Error('The Safari view is not available')
      await safariView.show(url)
      this.dispatch({ type: 'safariClosed' })
    } catch {
      this.dispatch({ type: 'safariFailed', url })
    }
  }

  async #authenticate(url: string, isNative: boolean) {
    const { nativeRequest } = this.phone
    const response =
      isNative && nativeRequest
        ? nativeRequest(url)
        : request('host', 'GET', url.slice(http.server.length), { allowHtml: true })
    // On failure the flow opens the same URL in the in-app browser, where the server explains the error.
    const reply = await response.catch(() => undefined)
    // The URL goes back unchanged, since the flow matches it against the pending link. `isNative`
    // reports which request was really made, as only a native one makes the flow wait for cookies.
    this.dispatch({ type: 'authResponse', url, reply, isNative: isNative && nativeRequest !== undefined })
  }
}

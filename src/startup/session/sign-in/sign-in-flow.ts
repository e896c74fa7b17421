import { inAppBrowserOptions } from '../../../base/phone'
import {
  browserOptions,
  isLocal,
  isLoginPage,
  isOnDomain,
  isOwnServer,
  isRootPage,
  hasClientParams,
  newServerOf,
  outsidePageOf,
  withClient,
  withManagedEmail,
  type SignInFacts,
} from './addresses'
import type { SignIn, SignInCommand, SignInEvent } from './sign-in'

export const WELCOME = '/login/#welcome'
const MAX_BOUNCES = 2
const MAX_RESTARTS = 3
const MAX_SIGN_INS = 8
/** iOS load error codes that are ignored: the load was cancelled, or is handled elsewhere. */
const IGNORED_LOAD_ERRORS = [-999, -1003, -1022]
const hostOf = (server: string) => server.replace(/^https?:\/\//, '')
const secure = (server: string) => server.replace(/^http:/, 'https:')

/**
 * The sign-in state machine. Events come from the in-app browser, the Safari view, timers and deep links (which may
 * arrive twice). A pure function: it returns the next state and the commands for the caller to execute.
 */
export function step(before: SignIn, event: SignInEvent, facts: SignInFacts): [SignIn, SignInCommand[]] {
  const state = { ...before }
  const commands: SignInCommand[] = []
  const run = (...more: SignInCommand[]) => void commands.push(...more)
  const local = (url: string) => isLocal(url, state.server, facts)

  /** True before the first sign-in, and while the server requires the user to sign in again. */
  const isSigningIn = () => state.inLoginFlow || state.pending !== undefined || !state.isSignedIn

  /** Switches servers provisionally. The previous server stays in `provenServer` until sign-in succeeds. */
  function useServer(server: string) {
    if (server === state.server) return
    state.provenServer = server === state.provenServer ? undefined : (state.provenServer ?? state.server)
    state.server = server
    run({ do: 'useServer', server })
  }

  function closeBrowser() {
    if (state.browser) run({ do: 'closeBrowser' })
    state.browser = undefined
  }

  function hideSafari() {
    if (state.isSafariShown) run({ do: 'hideSafari' })
    state.isSafariShown = false
  }

  function openBrowser(address: string) {
    const isLocalPage = local(address)
    const isManaged = state.inLoginFlow && Boolean(facts.managedEmail)
    const needsEmail = facts.managedEmail && isLocalPage && /^https?:\/\/[^/]+\/+login/.test(address)
    const url = needsEmail ? withManagedEmail(address, facts.managedEmail!) : address
    closeBrowser()
    state.browser = { page: url, isLocal: isLocalPage, isOurs: isLocalPage }
    const options = isSigningIn() ? browserOptions(url, state.server, isManaged, facts) : inAppBrowserOptions(facts)
    // A managed sign-in usually needs no user input, so the browser stays hidden at first.
    run({ do: 'openBrowser', url, options, ...(isManaged ? { showAfter: 6000 } : {}) }, { do: 'waitForLoad' })
  }

  function open(address: string) {
    if (state.isSafariShown) {
      hideSafari()
      return run({ do: 'later', after: 500, event: { type: 'open', url: address } })
    }
    const page = address.startsWith('/') ? state.server + address : address
    // Extra parameters would break a third party's signed link.
    const url = isOwnServer(page, state.server, facts) ? withClient(page, facts) : page
    if (isLoginPage(url, state.server)) state.inLoginFlow = true
    if (!state.browser) return openBrowser(url)
    state.browser = { ...state.browser, isOurs: state.browser.isOurs && local(url) }
    run({ do: 'goTo', url })
  }

  function startOver() {
    state.link = undefined
    state.pending = undefined
    if (state.provenServer !== undefined) useServer(state.provenServer)
    open(WELCOME)
  }

  function abandonSignIn() {
    if (state.isSignedIn) state.inLoginFlow = false
    state.pending = undefined
    state.restarts = 0
    if (state.provenServer !== undefined) useServer(state.provenServer)
  }

  function fail(url?: string, code?: number) {
    closeBrowser()
    abandonSignIn()
    run({ do: 'fail', ...(url === undefined ? {} : { url }), ...(code === undefined ? {} : { code }) })
  }

  const knownServers = () => [state.server, state.provenServer, facts.initialServer, facts.managedServer]
  /** Prevents a downgrade to http for a server that is known under https. */
  const preferHttps = (server: string) => (knownServers().includes(secure(server)) ? secure(server) : server)
  const isKnown = (server: string) =>
    knownServers().some(known => known && secure(known) === secure(server)) || isOnDomain(server, facts.serviceDomain)

  function useLink() {
    const { link } = state
    if (!link || (link.timesWorked ?? 0) >= MAX_SIGN_INS) return startOver()
    const server = preferHttps(link.server ?? state.server)
    if (!link.isOwnScheme || isKnown(server)) return authenticate(server)
    closeBrowser()
    run({ do: 'ask', host: hostOf(server), yes: { type: 'authenticateOn', server }, no: { type: 'startOver' } })
  }

  function authenticate(server: string) {
    const { link } = state
    if (!link) return
    useServer(server)
    hideSafari()
    const code = encodeURIComponent(link.code)
    const url = link.isIntuneFlow
      ? `${server}/authenticate/?token=${code}&email=${encodeURIComponent(link.email ?? '')}`
      : `${server}/authenticate/${code}/`
    // One link can arrive twice.
    if (state.pending?.url === url) return
    state.pending = { url, bounces: 0 }
    // The web view may have lost the cookies of a sign-in that already worked.
    const isNative = facts.platform === 'iOS' && Boolean(link.timesWorked)
    run({ do: 'authenticate', url: withClient(url, facts), isNative })
  }

  function onAuthResponse(url: string, reply: unknown, isNative: boolean) {
    const { pending, link } = state
    if (!pending || withClient(pending.url, facts) !== url) return
    const { status, url: next } = (typeof reply === 'object' && reply ? reply : {}) as Record<string, unknown>
    if (status === 'success') {
      // The native request stores its cookies late.
      if (isNative) run({ do: 'later', after: (link?.timesWorked ?? 0) * 2000, event: { type: 'succeeded' } })
      else succeed()
    } else if (status === 'redirect' && typeof next === 'string' && /^(https?:\/)?\//.test(next)) {
      state.pending = undefined
      open(next)
    } else open(pending.url)
  }

  function succeed() {
    closeBrowser()
    hideSafari()
    state.inLoginFlow = false
    state.pending = undefined
    state.restarts = 0
    if (state.provenServer !== undefined) run({ do: 'keepServer', server: state.server })
    state.provenServer = undefined
    const { link } = state
    if (link) state.link = { ...link, timesWorked: (link.timesWorked ?? 0) + 1 }
    if (link?.isIntuneFlow && link.restartRequired) run({ do: 'restartApp' })
    run({ do: 'enter' })
  }

  function loadStarted(url: string) {
    const previous = state.browser
    if (!previous) return
    state.browser = { ...previous, page: url, isOurs: previous.isOurs && local(url) }
    if (isLoginPage(url, state.server)) state.inLoginFlow = true

    if (isRootPage(url, state.server)) return isSigningIn() ? succeed() : returnToApp()
    if (state.pending && !url.startsWith(state.pending.url)) {
      if (url.includes('problem=password_confirm')) state.pending = { url, bounces: 0 }
      else if (state.pending.bounces < MAX_BOUNCES) {
        state.pending = { ...state.pending, bounces: state.pending.bounces + 1 }
        return open(state.pending.url)
      } else state.pending = undefined
    }
    if (isLoginPage(url, state.server) && !hasClientParams(url)) return open(url)

    const other = state.inLoginFlow ? newServerOf(url) : undefined
    if (other) {
      const change = { type: 'switchServer', server: preferHttps(other.server), page: other.page } as const
      if (previous.isOurs) return switchServer(change)
      closeBrowser()
      return run({ do: 'ask', host: hostOf(change.server), yes: change, no: { type: 'startOver' } })
    }
    const outside = outsidePageOf(url)
    if (outside) {
      closeBrowser()
      state.isSafariShown = true
      return run({ do: 'showSafari', url: outside })
    }
    // During sign-in only third-party pages get a toolbar. Toggling the toolbar requires reopening the browser.
    const needsToolbarChange = isSigningIn() && local(url) !== previous.isLocal
    if (needsToolbarChange && !url.includes('auraloNoReload') && facts.platform !== 'Android') openBrowser(url)
  }

  function switchServer({ server, page }: { server: string; page: string }) {
    useServer(server)
    // An existing session on that server would skip the login page and show the web app in the in-app browser.
    run({ do: 'logOutOf', server })
    open(page)
  }

  function loadStopped(url: string) {
    if (!state.browser) return
    state.browser = { ...state.browser, isOurs: local(url) }
    if (state.pending && url.startsWith(state.pending.url)) state.pending = undefined
    state.restarts = 0
    run({ do: 'stopWaiting' })
    if (local(url)) run({ do: 'setPageGlobals' })
  }

  function loadFailed(url: string, code: number) {
    const { browser } = state
    if (!browser) return
    run({ do: 'stopWaiting' })
    if (state.pending && url.startsWith(state.pending.url)) state.pending = undefined
    if (IGNORED_LOAD_ERRORS.includes(code) || url.startsWith('http://visitoauthurl')) return
    if (code === 1 && state.restarts < MAX_RESTARTS) {
      state.restarts++
      return openBrowser(browser.page)
    }
    const link = [url, browser.page].find(address => address.startsWith('auralo://'))
    if (link) run({ do: 'openAppLink', url: link })
    else fail(url, code)
  }

  function browserClosed() {
    run({ do: 'stopWaiting' })
    state.browser = undefined
    if (state.isSignedIn) returnToApp()
    else startOver()
  }

  /** Leaves a page that a link opened for a signed-in user. That page may have ended or replaced the session. */
  function returnToApp() {
    closeBrowser()
    abandonSignIn()
    run({ do: 'checkSession' })
  }

  const handlers: { [T in SignInEvent['type']]: (event: Extract<SignInEvent, { type: T }>) => void } = {
    open: ({ url }) => open(url),
    close: () => (state.isSignedIn && state.inLoginFlow ? returnToApp() : closeBrowser()),
    refused() {
      state.isSignedIn = false
      // Keeps a page that a deep link has opened, since it may be the password reset page.
      if (state.link || !state.browser) useLink()
    },
    recognised() {
      state.isSignedIn = true
      state.link = undefined
    },
    // Outside the login flow the link is only stored until the session is rejected, so it cannot sign the user out.
    linkArrived({ link }) {
      state.link = link
      if (state.inLoginFlow) useLink()
    },
    startOver: () => isSigningIn() && startOver(),
    switchServer,
    authenticateOn: ({ server }) => authenticate(server),
    authResponse: ({ url, reply, isNative }) => onAuthResponse(url, reply, isNative),
    succeeded: succeed,
    loadStarted: ({ url }) => loadStarted(url),
    loadStopped: ({ url }) => loadStopped(url),
    loadFailed: ({ url, code }) => loadFailed(url, code),
    loadTimedOut: () => state.browser && fail(),
    browserClosed,
    safariClosed() {
      state.isSafariShown = false
      run({ do: 'later', after: 3000, event: { type: 'safariLeft' } })
    },
    safariLeft: () => state.inLoginFlow && !state.browser && useLink(),
    safariFailed({ url }) {
      state.isSafariShown = false
      open(url)
    },
  }
  ;(handlers[event.type] as (event: SignInEvent) => void)(event)
  return [state, commands]
}

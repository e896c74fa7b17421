import { inAppBrowserOptions } from '../../../base/phone'
import {
  browserOptions,
  isLocal,
  isLoginPage,
  isOnDomain,
  isRootPage,
  knowsClient,
  newServerOf,
  outsidePageOf,
  withClient,
  withManagedEmail,
  type SignInFacts,
} from './addresses'
import type { SignIn, SignInCommand, SignInEvent } from './sign-in'

export const WELCOME = '/login/#welcome'
const MOST_BOUNCES = 2
const MOST_RESTARTS = 3
const MOST_SIGN_INS = 8
/** Load errors of pages that were left or are followed up in another way. */
const HARMLESS = [-999, -1003, -1022]
const hostOf = (server: string) => server.replace(/^https?:\/\//, '')
const secure = (server: string) => server.replace(/^http:/, 'https:')

/**
 * What the app does while somebody signs in, as events come from two browsers, from timers and from links that may
 * arrive twice. Nothing happens here: the result tells what is to be done.
 */
export function step(before: SignIn, event: SignInEvent, facts: SignInFacts): [SignIn, SignInCommand[]] {
  const state = { ...before }
  const commands: SignInCommand[] = []
  const run = (...more: SignInCommand[]) => void commands.push(...more)
  const local = (url: string) => isLocal(url, state.server, facts)

  /** Nobody is there yet, or the server wants to know anew who it is. */
  const isSigningIn = () => state.inLoginFlow || state.pending !== undefined || !state.isSignedIn

  /** Another server counts for good only once somebody has signed in there. */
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
    const asks = facts.managedEmail && isLocalPage && /^https?:\/\/[^/]+\/+login/.test(address)
    const url = asks ? withManagedEmail(address, facts.managedEmail!) : address
    closeBrowser()
    state.browser = { page: url, isLocal: isLocalPage, isOurs: isLocalPage }
    const options = isSigningIn() ? browserOptions(url, state.server, isManaged, facts) : inAppBrowserOptions(facts)
    // A managed sign-in mostly needs nobody, so its pages stay out of sight for a while.
    run({ do: 'openBrowser', url, options, ...(isManaged ? { showAfter: 6000 } : {}) }, { do: 'waitForLoad' })
  }

  function open(address: string) {
    if (state.isSafariShown) {
      hideSafari()
      return run({ do: 'later', after: 500, event: { type: 'open', url: address } })
    }
    const url = withClient(address.startsWith('/') ? state.server + address : address, facts)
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

  function fail(url?: string, code?: number) {
    closeBrowser()
    state.pending = undefined
    state.restarts = 0
    if (state.provenServer !== undefined) useServer(state.provenServer)
    run({ do: 'fail', ...(url === undefined ? {} : { url }), ...(code === undefined ? {} : { code }) })
  }

  const knownServers = () => [state.server, state.provenServer, facts.initialServer, facts.managedServer]
  /** A server may move to https, never back. */
  const neverLessSafe = (server: string) => (knownServers().includes(secure(server)) ? secure(server) : server)
  const isKnown = (server: string) =>
    knownServers().some(known => known && secure(known) === secure(server)) || isOnDomain(server, facts.serviceDomain)

  function useLink() {
    const { link } = state
    if (!link || (link.timesWorked ?? 0) >= MOST_SIGN_INS) return startOver()
    const server = neverLessSafe(link.server ?? state.server)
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

  function answered(url: string, reply: unknown, isNative: boolean) {
    const { pending, link } = state
    if (!pending || withClient(pending.url, facts) !== url) return
    const { status, url: next } = (typeof reply === 'object' && reply ? reply : {}) as Record<string, unknown>
    if (status === 'success') {
      // The native request stores its cookies late.
      if (isNative) run({ do: 'later', after: (link?.timesWorked ?? 0) * 2000, event: { type: 'succeeded' } })
      else succeed()
    } else if (status === 'redirect' && typeof next === 'string' && /^https?:\/\//.test(next)) {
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
    const left = state.browser
    if (!left) return
    state.browser = { ...left, page: url, isOurs: left.isOurs && local(url) }
    if (isLoginPage(url, state.server)) state.inLoginFlow = true

    if (isRootPage(url, state.server)) return isSigningIn() ? succeed() : closeBrowser()
    if (state.pending && !url.startsWith(state.pending.url)) {
      if (url.includes('problem=password_confirm')) state.pending = { url, bounces: 0 }
      else if (state.pending.bounces < MOST_BOUNCES) {
        state.pending = { ...state.pending, bounces: state.pending.bounces + 1 }
        return open(state.pending.url)
      } else state.pending = undefined
    }
    if (isLoginPage(url, state.server) && !knowsClient(url)) return open(url)

    const other = state.inLoginFlow ? newServerOf(url) : undefined
    if (other) {
      const change = { type: 'switchServer', server: neverLessSafe(other.server), page: other.page } as const
      if (left.isOurs) return switchServer(change)
      closeBrowser()
      return run({ do: 'ask', host: hostOf(change.server), yes: change, no: { type: 'startOver' } })
    }
    const outside = outsidePageOf(url)
    if (outside) {
      closeBrowser()
      state.isSafariShown = true
      return run({ do: 'showSafari', url: outside })
    }
    // While somebody signs in, only pages of others get a toolbar, which an open browser can neither gain nor lose.
    const isStranger = isSigningIn() && local(url) !== left.isLocal
    if (isStranger && !url.includes('auraloNoReload') && facts.platform !== 'Android') openBrowser(url)
  }

  function switchServer({ server, page }: { server: string; page: string }) {
    useServer(server)
    // Whoever is signed in there already would end up on the server's own pages.
    run({ do: 'logOutOf', server })
    open(page)
  }

  function loadStopped(url: string) {
    if (!state.browser) return
    state.browser = { ...state.browser, isOurs: local(url) }
    if (state.pending && url.startsWith(state.pending.url)) state.pending = undefined
    state.restarts = 0
    run({ do: 'stopWaiting' })
    if (local(url)) run({ do: 'tellPage' })
  }

  function loadFailed(url: string, code: number) {
    const { browser } = state
    if (!browser) return
    run({ do: 'stopWaiting' })
    if (state.pending && url.startsWith(state.pending.url)) state.pending = undefined
    if (HARMLESS.includes(code) || url.startsWith('http://visitoauthurl')) return
    if (code === 1 && state.restarts < MOST_RESTARTS) {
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
    if (isSigningIn()) startOver()
  }

  const react: { [T in SignInEvent['type']]: (event: Extract<SignInEvent, { type: T }>) => void } = {
    open: ({ url }) => open(url),
    close: closeBrowser,
    refused() {
      state.isSignedIn = false
      // A page that a link has opened stays: perhaps it is the one for a new password.
      if (state.link || !state.browser) useLink()
    },
    recognised() {
      state.isSignedIn = true
      state.link = undefined
    },
    // Merely opened, a link waits until the server no longer knows the user: it must not sign anybody out.
    linkArrived({ link }) {
      state.link = link
      if (state.inLoginFlow) useLink()
    },
    startOver: () => isSigningIn() && startOver(),
    switchServer,
    authenticateOn: ({ server }) => authenticate(server),
    answered: ({ url, reply, isNative }) => answered(url, reply, isNative),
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
  ;(react[event.type] as (event: SignInEvent) => void)(event)
  return [state, commands]
}

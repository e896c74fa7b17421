import { trackEvent } from '../../base/analytics'
import { isPage } from '../../base/app-links'
import { emit } from '../../base/events'
import { http, request, statusOf } from '../../base/http'
import { notePageLeave } from '../../base/page-leave'
import type { Phone } from '../../base/phone'
import { tabStorage } from '../../base/storage'
import { useSearch } from '../../data/search/search-store'
import { outsideAddress } from '../../kit/links/open-outside'
import { modalizer } from '../../kit/modals/modalizer'
import type { Router } from '../../shell/routing/router'
import type { SignInBrowser } from './sign-in/sign-in-browser'
import type { AuthenticateLink } from './sign-in/sign-in'

declare module '../../base/events' {
  interface Events {
    /** The user has just signed in on the phone. */
    AuthenticateSuccess: undefined
    /** The web page has left for the server's logout, which may have failed. */
    'AppService.loggedOut': undefined
  }
}
declare module '../../base/services' {
  interface ServiceRegistry {
    AppService: AppService
  }
}

/** Tab storage key for the login URL that explains a logout. The value survives the reload that follows the logout. */
const NEXT_LOGIN = 'nextLoginPage'

/** Signs out on the web. */
export function leavePage() {
  // The back/forward cache would otherwise restore the page with the signed-out user's data.
  window.addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
  // This page stays until the server has responded to the logout, or the request has failed.
  window.addEventListener('pagehide', () => emit('AppService.loggedOut'))
  notePageLeave()
  location.assign('/logout/')
}

/** Handles sign-in, logout and external links. On the phone, users sign in on server pages in the in-app browser. */
export class AppService {
  /** Undefined in the web build. */
  browser: SignInBrowser | undefined
  #leaving = false
  #isEndReported = false

  constructor(
    private readonly phone: Phone,
    private readonly router: Router,
  ) {}

  get isSignedIn() {
    return this.browser?.isSignedIn ?? false
  }

  /** Opens web pages in the in-app browser, and passes other links (such as `tel:`) to the OS. */
  async openInAppBrowser(address: string, useSystemBrowser = false) {
    await this.phone.ready
    if (address.startsWith('/logout/')) return this.logOut(address)
    const url = outsideAddress(address)
    if (!url) return
    if (isPage(url) && !useSystemBrowser) this.browser?.dispatch({ type: 'open', url: url.href })
    else this.phone.openInSystemBrowser(url.protocol === 'tel:' ? `tel:${address.replace(/[^\d+]/g, '')}` : url.href)
  }

  closeInAppBrowser() {
    this.browser?.dispatch({ type: 'close' })
  }

  /** Starts sign-in: uses a pending authentication link if there is one, and otherwise opens the login page. */
  signIn() {
    void this.router.go('splash')
    const page = tabStorage.get(NEXT_LOGIN)
    tabStorage.remove(NEXT_LOGIN)
    this.browser?.dispatch(page ? { type: 'open', url: page } : { type: 'refused' })
  }

  /** Restarts sign-in at the first login page. */
  startOver() {
    this.browser?.dispatch({ type: 'startOver' })
  }

  /** Records that the server has accepted the session, and discards any pending authentication link. */
  confirmSession() {
    this.#isEndReported = false
    this.browser?.dispatch({ type: 'recognised' })
  }

  setAuthenticateURL(link: AuthenticateLink) {
    this.browser?.dispatch({ type: 'linkArrived', link })
  }

  /** @param address The logout URL. It may have a `problem` parameter, which the login page then shows. */
  async logOut(address = '/logout/') {
    if (this.#leaving) return
    this.#leaving = true
    useSearch().clearSelectedCoworkerID()
    if (!this.phone.isMobileApp) return leavePage()
    this.closeInAppBrowser()
    const { name, params } = this.router.current
    await this.router.go('splash')
    try {
      await request('host', 'GET', address, { allowHtml: true })
      if (address.includes('problem=')) tabStorage.set(NEXT_LOGIN, `${address.replace('/logout/', '/login/')}#welcome`)
      emit('InitService.reset')
    } catch (error) {
      if (name) void this.router.go(name, params)
      emit('AppLoadError', {
        'Error Message': 'HTTP error response to Logout request via AJAX',
        'Error Code': statusOf(error),
        'Request URL': `${http.server}/logout/`,
      })
    } finally {
      this.#leaving = false
    }
  }

  /** Tells analytics that the server has ended the session: once, although many requests may notice it. */
  #reportEnd(url: string) {
    if (this.#isEndReported) return
    this.#isEndReported = true
    trackEvent('User Logout via 403', { 'URL Attempted': url })
    emit('tracker.reset')
  }

  /** Handles a 403 response to a poll, which the user did not cause and therefore needs an explanation for. */
  showSessionTimeout(url: string) {
    this.#reportEnd(url)
    modalizer('sessionTimeoutModal').open()
  }

  /** Logs out after a 403 response, which means that the session has expired. */
  logOutAfter403(url: string) {
    // Before sign-in on the phone a 403 is expected, and `UserService` opens the login page.
    if (this.#leaving || this.browser?.isSignedIn === false) return
    this.#reportEnd(url)
    void this.logOut()
  }
}

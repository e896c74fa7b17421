import { trackEvent } from '../../base/analytics'
import { isPage } from '../../base/app-links'
import { emit } from '../../base/events'
import { http, request, statusOf } from '../../base/http'
import type { Phone } from '../../base/phone'
import { tabStorage } from '../../base/storage'
import { outsideAddress } from '../../kit/links/open-outside'
import type { Router } from '../../shell/routing/router'
import type { SignInBrowser } from './sign-in/sign-in-browser'
import type { AuthenticateLink } from './sign-in/sign-in'

declare module '../../base/events' {
  interface Events {
    /** Somebody has just signed in on the phone. */
    AuthenticateSuccess: undefined
  }
}
declare module '../../base/services' {
  interface ServiceRegistry {
    AppService: AppService
  }
}

/** Kept over the restart that follows a log-out: the login page that says why. */
const NEXT_LOGIN = 'nextLoginPage'

/** Signs out on the web. */
export function leavePage() {
  // The browser's back button would bring the page back as it was, with the name of who has left.
  window.addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
  location.assign('/logout/')
}

/** The ways into the app and out of it; on the phone people sign in on the server's own pages, in a browser over it. */
export class AppService {
  /** Only the phone has it. */
  browser: SignInBrowser | undefined
  #leaving = false

  constructor(
    private readonly phone: Phone,
    private readonly router: Router,
  ) {}

  get isSignedIn() {
    return this.browser?.isSignedIn ?? false
  }

  /** Follows a link: pages open in the browser over the app, everything else where the system opens it. */
  async openInAppBrowser(address: string, useSystemBrowser = false) {
    await this.phone.ready
    if (address.startsWith('/logout/')) return this.logOut(address)
    const url = outsideAddress(address)
    if (!url) return
    if (isPage(url) && !useSystemBrowser) this.browser?.happen({ type: 'open', url: url.href })
    else this.phone.openInSystemBrowser(url.protocol === 'tel:' ? `tel:${address.replace(/[^\d+]/g, '')}` : url.href)
  }

  closeInAppBrowser() {
    this.browser?.happen({ type: 'close' })
  }

  /** The server knows nobody: a link that the app was opened with gets its chance, else the login page comes. */
  signIn() {
    void this.router.go('splash')
    const page = tabStorage.get(NEXT_LOGIN)
    tabStorage.remove(NEXT_LOGIN)
    this.browser?.happen(page ? { type: 'open', url: page } : { type: 'refused' })
  }

  /** Back to the first login page. */
  startOver() {
    this.browser?.happen({ type: 'startOver' })
  }

  /** The server knows the user, so no link is needed any more. */
  recognise() {
    this.browser?.happen({ type: 'recognised' })
  }

  setAuthenticateURL(link: AuthenticateLink) {
    this.browser?.happen({ type: 'linkArrived', link })
  }

  /** @param address May name a problem, which the login page then shows. */
  async logOut(address = '/logout/') {
    if (this.#leaving) return
    this.#leaving = true
    if (!this.phone.isMobileApp) return leavePage()
    this.closeInAppBrowser()
    const { name, params } = this.router.current
    await this.router.go('splash')
    try {
      await request('host', 'GET', address)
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

  /** The server refused a request because the session is gone. */
  logOutRefused(url: string) {
    // Before anybody has signed in on the phone, the login page comes by itself.
    if (this.#leaving || this.browser?.isSignedIn === false) return
    trackEvent('User Logout via 403', { 'URL Attempted': url })
    emit('tracker.reset')
    void this.logOut()
  }
}

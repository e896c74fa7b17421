import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import { HttpError, http, request } from '../../base/http'
import type { Phone } from '../../base/phone'
import type { Router } from '../../shell/routing/router'

declare module '../../base/services' {
  interface ServiceRegistry {
    AppService: AppService
  }
}

/** Signs out on the web. */
export function leavePage() {
  // The browser's back button would bring the page back as it was, with the name of who has left.
  window.addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
  location.assign('/logout/')
}

/** The ways into the app and out of it. */
export class AppService {
  #leaving = false

  constructor(
    private readonly phone: Phone,
    private readonly router: Router,
  ) {}

  /** The phone shows its splash while nobody is signed in. */
  signIn() {
    void this.router.go('splash')
  }

  async logOut() {
    if (this.#leaving) return
    this.#leaving = true
    if (!this.phone.isMobileApp) return leavePage()
    const { name, params } = this.router.current
    await this.router.go('splash')
    try {
      await request('host', 'GET', '/logout/')
      emit('InitService.reset')
    } catch (error) {
      if (name) void this.router.go(name, params)
      emit('AppLoadError', {
        'Error Message': 'HTTP error response to Logout request via AJAX',
        'Error Code': error instanceof HttpError ? error.status : 0,
        'Request URL': `${http.server}/logout/`,
      })
    } finally {
      this.#leaving = false
    }
  }

  /** The server refused a request because the session is gone. */
  logOutRefused(url: string) {
    if (this.#leaving) return
    trackEvent('User Logout via 403', { 'URL Attempted': url })
    emit('tracker.reset')
    void this.logOut()
  }
}

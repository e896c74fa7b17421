import { check, fallback, looseObject, pipe, string } from 'valibot'
import { shallowRef, type ShallowRef } from 'vue'
import { parsePartialReply } from '../../base/parse-reply'
import { emit, on } from '../../base/events'
import { http, request, statusOf } from '../../base/http'
import { reloadPage } from '../../base/page-leave'
import { createRequestGuard } from '../../base/request-guard'
import type { Phone } from '../../base/phone'
import { Poller } from '../../base/poller'
import type { WhoamiReply } from '../../base/records/session'
import { MINUTE } from '../../base/time/time-zone'
import { replaceUserInfo } from '../../data/user/user-info'
import type { IdleTimeout } from './idle-timeout'

declare module '../../base/events' {
  interface Events {
    'UserService.newUserInfoFromServer': WhoamiReply
    /** The server rejects this app as incompatible (405). */
    NonCompatibleError: undefined
  }
}
declare module '../../base/services' {
  interface ServiceRegistry {
    UserService: UserService
  }
}

type Success = (user: WhoamiReply) => void
type Failure = () => void
type UserRecord = Partial<WhoamiReply>
type AnyWhoamiReply = WhoamiReply & { algoliaTokenValidUntil?: number; sessionTimeout?: number }

/** Some accounts have no e-mail address. */
const identityOf = (user: UserRecord) => user.email || user.encrypted_user_id
const userSchema = pipe(
  looseObject({ email: fallback(string(), '') }),
  check(user => Boolean(identityOf(user))),
)
const RETRY = 2000

interface Dependencies {
  phone: Phone
  idleTimeout: IdleTimeout
  /** Starts sign-in on the phone; called after a 403. */
  signIn: () => void
}

/** Fetches the signed-in user from `/whoami` and notifies the registered callbacks. */
export class UserService {
  /** Whether the first or the latest forced request has received a response, with any status. */
  readonly hasResponse: ShallowRef<boolean>
  #record: UserRecord = { disable_websockets: true }
  /** The result of the first or the latest forced request, as `getUserInfoThen` reports it. */
  #outcome: 'idle' | 'pending' | 'fulfilled' | 'rejected' = 'idle'
  #waiting: { success: Success; failure: Failure }[] = []
  readonly #registered: { success: Success; failure: Failure }[] = []
  readonly #beginRequest = createRequestGuard()
  #inFlight = false
  #lastFailed = false
  #unsupported = false
  /** Whether another tab has left for the server's logout, which may have failed. */
  #mayBeLoggedOut = false
  #retry: number | undefined
  #keyRefreshDelay = 0
  #keyRefreshedAt = -Infinity
  readonly #keyRefresh = new Poller(
    () => Promise.resolve(this.#refreshKey()),
    () => this.#keyRefreshDelay,
  )
  /** All tabs share the session: another tab may log out, or sign in a different user. */
  readonly #otherTabs = new BroadcastChannel('auralo-user')

  constructor(private readonly deps: Dependencies) {
    this.#otherTabs.onmessage = ({ data }) => (data === null ? this.#checkSession() : this.#resetIfUserChanged(data))
    on('AppService.loggedOut', () => this.#otherTabs.postMessage(null))
    // The phone shows nothing until the user is known, so it counts as waiting for a response from the start.
    this.hasResponse = shallowRef(!deps.phone.isMobileApp)
    // If the user returns from the app store without upgrading, a new request shows the upgrade prompt again.
    deps.phone.onResume(() => {
      if (!this.#unsupported) return
      this.#unsupported = false
      this.updateInfo(true)
    })
  }

  getUserInfo(): UserRecord {
    return this.#record
  }

  /**
   * Fetches the user unless a request is in flight. With `force`, a new request replaces that one: waiting callbacks
   * get the new response and the stale one is ignored. Returns -1 if no request is sent.
   */
  updateInfo(force = false): -1 | undefined {
    if (this.#unsupported || (this.#inFlight && !force)) return -1
    if (force || this.#outcome === 'idle') {
      this.#outcome = 'pending'
      this.hasResponse.value = false
    }
    void this.#request()
  }

  /** Calls back once with the result of the current request. Call `updateInfo` first. */
  getUserInfoThen(success: Success, failure: Failure = () => {}) {
    if (this.#outcome === 'fulfilled') success(this.#record as WhoamiReply)
    else if (this.#outcome === 'rejected') failure()
    else this.#waiting.push({ success, failure })
  }

  /** Adds permanent callbacks. If a result is already known, the matching callback runs immediately. */
  registerCallbacks(success: Success, failure: Failure = () => {}) {
    this.#registered.push({ success, failure })
    if (this.#lastFailed) failure()
    else if (identityOf(this.#record)) success(this.#record as WhoamiReply)
  }

  async #request() {
    const isNewest = this.#beginRequest()
    this.#inFlight = true
    clearTimeout(this.#retry)
    const { idleTimeout, phone } = this.deps
    try {
      // Waits only if a logout is pending, because even an empty `await` would delay the first requests of the start.
      // After the logout, reloading the web page leads to the login page.
      if (idleTimeout.hasPendingLogout && (await idleTimeout.sendPendingLogout()) && !phone.isMobileApp)
        return reloadPage()
    } catch {
      return void (isNewest() && this.#fail(0))
    }
    try {
      const reply = parsePartialReply<AnyWhoamiReply>(userSchema, await request('host', 'GET', `/whoami?${Date.now()}`))
      if (isNewest()) this.#succeed(reply)
    } catch (error) {
      if (isNewest()) this.#fail(statusOf(error))
    }
  }

  #succeed(reply: AnyWhoamiReply) {
    this.#inFlight = false
    this.#lastFailed = false
    this.#mayBeLoggedOut = false
    replaceUserInfo(reply)
    this.#scheduleKeyRefresh(reply.algoliaTokenValidUntil ?? reply.algolia_token_valid_until)
    this.deps.idleTimeout.start(reply.sessionTimeout ?? reply.session_timeout)
    this.hasResponse.value = true
    // After a failure the phone shows an error screen; callbacks run only after its "Try Again" forces a request.
    const isSettled = this.#outcome === 'fulfilled' || (this.#outcome === 'rejected' && this.deps.phone.isMobileApp)
    this.#resetIfUserChanged(identityOf(reply))
    if (isSettled) return
    this.#outcome = 'fulfilled'
    this.#record = reply
    this.#otherTabs.postMessage(identityOf(reply))
    emit('UserService.newUserInfoFromServer', reply)
    for (const { success } of [...this.#registered, ...this.#waiting.splice(0)]) success(reply)
  }

  /** Asks the server whether the session has ended. Without a network it has not, and the page stays. */
  #checkSession() {
    this.#mayBeLoggedOut = true
    void this.#request()
  }

  /** Resets the app if the user has changed or logged out, so that one user's data is never shown to or saved for another. */
  #resetIfUserChanged(identity: unknown) {
    const known = identityOf(this.#record)
    if (known && identity !== known) emit('InitService.reset')
  }

  /** @param status 0 means no response. The network may not be up yet, so waiting callbacks stay queued. */
  #fail(status: number) {
    const { phone, signIn } = this.deps
    this.#inFlight = false
    if (status === 403 && this.#mayBeLoggedOut) this.#resetIfUserChanged(undefined)
    if (phone.isMobileApp && status === 406) this.#unsupported = true
    if (status !== 403) this.#retry = window.setTimeout(() => this.updateInfo(), RETRY)
    if (!status) return
    this.hasResponse.value = true
    this.#lastFailed = true
    if (this.#outcome !== 'pending') return
    this.#outcome = 'rejected'
    this.#record = {}
    if (phone.isMobileApp) {
      if (status === 403) signIn()
      else if (status === 405) emit('NonCompatibleError')
      else if (status !== 406)
        emit('AppLoadError', {
          'Error Message': 'HTTP error response to User Info request from App',
          'Error Code': status,
          'Request URL': `${http.server}/whoami/`,
        })
    }
    for (const { failure } of [...this.#registered, ...this.#waiting.splice(0)]) failure()
  }

  #refreshKey() {
    this.#keyRefreshedAt = Date.now()
    this.#keyRefreshDelay = MINUTE
    this.updateInfo()
  }

  /** Refetches the user a minute before the hosted search key expires, and an expired key at most once a minute. */
  #scheduleKeyRefresh(end: number | undefined) {
    this.#keyRefresh.stop()
    if (!end) return
    const earliest = this.#keyRefreshedAt + MINUTE
    this.#keyRefreshDelay = Math.max(0, Math.max(end * 1000 - MINUTE, earliest) - Date.now())
    this.#keyRefresh.postpone()
  }
}

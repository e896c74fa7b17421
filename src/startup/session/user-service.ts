import { looseObject, string } from 'valibot'
import { shallowRef, type ShallowRef } from 'vue'
import { parseReply } from '../../base/parse-reply'
import { emit } from '../../base/events'
import { http, request, statusOf } from '../../base/http'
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
    /** The server refuses this app. */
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

const aUser = looseObject({ email: string() })
const RETRY = 2000

interface Dependencies {
  phone: Phone
  idleTimeout: IdleTimeout
  /** Nobody is signed in on the phone. */
  signIn: () => void
}

/** Asks the server who is signed in, and tells everybody who waits for it. */
export class UserService {
  /** The newest question has had an answer of any kind. */
  readonly answered: ShallowRef<boolean>
  #record: UserRecord = { disable_websockets: true }
  /** What those who wait are told: nothing yet, or how the first or last forced question ended. */
  #outcome: 'unasked' | 'pending' | 'fulfilled' | 'rejected' = 'unasked'
  #waiting: { success: Success; failure: Failure }[] = []
  readonly #registered: { success: Success; failure: Failure }[] = []
  readonly #beginRequest = createRequestGuard()
  #asking = false
  #lastFailed = false
  #unsupported = false
  #retry: number | undefined
  #keyLasts = 0
  readonly #keyRenewal = new Poller(
    () => Promise.resolve(this.updateInfo()),
    () => this.#keyLasts,
  )
  /** They share the session, and somebody else may sign in there. */
  readonly #otherTabs = new BroadcastChannel('auralo-user')

  constructor(private readonly deps: Dependencies) {
    this.#otherTabs.onmessage = ({ data }) => this.#compare(data)
    // The phone shows nothing before it knows the user, so there the wait begins with the start.
    this.answered = shallowRef(!deps.phone.isMobileApp)
    // Whoever comes back from the store without a newer app is offered the way there again.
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
   * Asks unless a question is on its way. A forced one overtakes that: whoever waited for the old answer gets the new
   * one, and the old answer changes nothing any more. Gives -1 when it asks nothing.
   */
  updateInfo(force = false): -1 | undefined {
    if (this.#unsupported || (this.#asking && !force)) return -1
    if (force || this.#outcome === 'unasked') {
      this.#outcome = 'pending'
      this.answered.value = false
    }
    void this.#request()
  }

  /** Hears how the present question ends; only after the first `updateInfo`. */
  getUserInfoThen(success: Success, failure: Failure = () => {}) {
    if (this.#outcome === 'fulfilled') success(this.#record as WhoamiReply)
    else if (this.#outcome === 'rejected') failure()
    else this.#waiting.push({ success, failure })
  }

  /** Hears of every user from now on, and of one who is already known at once. */
  registerCallbacks(success: Success, failure: Failure = () => {}) {
    this.#registered.push({ success, failure })
    if (this.#lastFailed) failure()
    else if (this.#record.email) success(this.#record as WhoamiReply)
  }

  async #request() {
    const isNewest = this.#beginRequest()
    this.#asking = true
    clearTimeout(this.#retry)
    const { idleTimeout, phone } = this.deps
    try {
      // On the web the server now answers the page's address with its login page.
      if ((await idleTimeout.endForgottenSession()) && !phone.isMobileApp) return location.reload()
    } catch {
      return void (isNewest() && this.#fail(0))
    }
    try {
      const reply = parseReply<AnyWhoamiReply>(aUser, await request('host', 'GET', `/whoami?${Date.now()}`))
      if (isNewest()) this.#succeed(reply)
    } catch (error) {
      if (isNewest()) this.#fail(statusOf(error))
    }
  }

  #succeed(reply: AnyWhoamiReply) {
    this.#asking = false
    this.#lastFailed = false
    replaceUserInfo(reply)
    this.#renewKeyBefore(reply.algoliaTokenValidUntil ?? reply.algolia_token_valid_until)
    this.deps.idleTimeout.start(reply.sessionTimeout ?? reply.session_timeout)
    this.answered.value = true
    // On the phone a screen that says what went wrong is up, and its "Try Again" asks anew.
    const told = this.#outcome === 'fulfilled' || (this.#outcome === 'rejected' && this.deps.phone.isMobileApp)
    if (told) return this.#compare(reply.email)
    this.#outcome = 'fulfilled'
    this.#record = reply
    this.#otherTabs.postMessage(reply.email)
    emit('UserService.newUserInfoFromServer', reply)
    for (const { success } of [...this.#registered, ...this.#waiting.splice(0)]) success(reply)
  }

  /** Nothing that the page has learnt of one user may be shown to another, or saved for them. */
  #compare(email: unknown) {
    if (this.#record.email && email !== this.#record.email) emit('InitService.reset')
  }

  /** @param status 0 = no answer: perhaps the network is not up yet, so those who wait go on waiting. */
  #fail(status: number) {
    const { phone, signIn } = this.deps
    this.#asking = false
    if (phone.isMobileApp && status === 406) this.#unsupported = true
    if (status !== 403) this.#retry = window.setTimeout(() => this.updateInfo(), RETRY)
    if (!status) return
    this.answered.value = true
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

  /** A minute before the key to the hosted search ends; one that is over already must not make the app ask all the time. */
  #renewKeyBefore(end: number | undefined) {
    this.#keyRenewal.stop()
    if (!end) return
    this.#keyLasts = Math.max(end * 1000 - MINUTE - Date.now(), MINUTE)
    this.#keyRenewal.postpone()
  }
}

import { request, statusOf } from '../../base/http'
import { LONGEST_DELAY } from '../../base/poller'
import { tabStorage } from '../../base/storage'
import { csrfCookie } from './csrf-cookie'

const DEFAULT_TIMEOUT = 180 * 24 * 3600
const ACTIVITY_EVENTS = ['load', 'click', 'keypress', 'change'] as const
/**
 * Tab storage key. Set while the session has timed out locally but the logout request has not yet succeeded. The value
 * is the CSRF cookie of that session, or `UNKNOWN_SESSION`.
 */
const PENDING_LOGOUT = 'sessionToEnd'
const UNKNOWN_SESSION = 'true'

/** Whether somebody has signed in since, in any tab. A logout request would then end the new session. */
const isReplaced = (session: string) => session !== UNKNOWN_SESSION && csrfCookie() !== '' && csrfCookie() !== session

interface Options {
  /** A kiosk does not time out before its first interaction. */
  isKiosk: () => boolean
  /** Called when the session times out. */
  expired: () => void
}

/** Logs the user out after a period of inactivity. */
export class IdleTimeout {
  #timeout = 0
  #timer: number | undefined
  #lastActivity = 0
  #hadActivity = false
  #session = UNKNOWN_SESSION
  /** All tabs share the session, so activity in one tab counts for all. The message is true after a sign-in. */
  readonly #otherTabs = new BroadcastChannel('auralo-touched')

  constructor(private readonly options: Options) {
    this.#otherTabs.onmessage = ({ data: isSignIn }) => {
      if (isSignIn) this.#clearPendingLogout()
      if (!isSignIn || !options.isKiosk()) this.#recordActivity()
    }
  }

  /** Call on the first page after a sign-in, so that no tab logs the new session out. */
  beginSession() {
    this.#clearPendingLogout()
    if (!this.options.isKiosk()) this.#otherTabs.postMessage(true)
  }

  /** Sets the timeout. Called on every user info response; calling it again does not reset the idle time. */
  start(seconds?: number | null) {
    if (!this.#timeout) {
      this.#lastActivity = Date.now()
      for (const type of ACTIVITY_EVENTS)
        window.addEventListener(type, this.#onActivity, { capture: true, passive: true })
      document.addEventListener('visibilitychange', this.check)
    }
    this.#session = csrfCookie() || UNKNOWN_SESSION
    this.#timeout = Math.min((seconds || DEFAULT_TIMEOUT) * 1000, LONGEST_DELAY)
    this.check()
  }

  readonly #onActivity = () => {
    // Activity after the deadline must not revive the session.
    if (this.#isOver()) return this.check()
    this.#recordActivity()
    this.#otherTabs.postMessage(false)
  }

  readonly #recordActivity = () => {
    this.#hadActivity = true
    this.#lastActivity = Date.now()
  }

  /** Compares against the clock, since timers fire late after device sleep. Also called when the app resumes. */
  readonly check = () => {
    clearTimeout(this.#timer)
    if (!this.#timeout) return
    const left = this.#lastActivity + this.#timeout - Date.now()
    // Waits a second before expiring: activity messages from other tabs may still be queued after sleep.
    if (this.#isOver()) this.#timer = window.setTimeout(() => (this.#isOver() ? this.#expire() : this.check()), 1000)
    else this.#timer = window.setTimeout(this.check, left > 0 ? left : this.#timeout)
  }

  #isOver() {
    return Date.now() >= this.#lastActivity + this.#timeout && (this.#hadActivity || !this.options.isKiosk())
  }

  #expire() {
    if (isReplaced(this.#session)) {
      this.#session = csrfCookie()
      this.#recordActivity()
      return this.check()
    }
    this.#stop()
    tabStorage.set(PENDING_LOGOUT, this.#session)
    this.sendPendingLogout().catch(() => {})
    this.options.expired()
  }

  #stop() {
    this.#timeout = 0
    for (const type of ACTIVITY_EVENTS) window.removeEventListener(type, this.#onActivity, { capture: true })
    document.removeEventListener('visibilitychange', this.check)
  }

  /** Whether `sendPendingLogout` has a request to send. */
  get hasPendingLogout() {
    return Boolean(tabStorage.get(PENDING_LOGOUT))
  }

  /**
   * Sends the logout request for a timed-out session, if one is pending, and returns whether one was. Rejects if the
   * request fails; the caller must not use the session in that case.
   */
  async sendPendingLogout(): Promise<boolean> {
    const session = tabStorage.get(PENDING_LOGOUT)
    if (!session) return false
    if (isReplaced(session)) {
      this.#clearPendingLogout()
      return false
    }
    await request('host', 'GET', '/logout/', { allowHtml: true }).catch((error: unknown) => {
      // A 403 means that the session has already ended on the server.
      if (statusOf(error) !== 403) throw error
    })
    this.#clearPendingLogout()
    return true
  }

  #clearPendingLogout() {
    tabStorage.remove(PENDING_LOGOUT)
  }
}

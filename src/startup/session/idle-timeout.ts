import { request, statusOf } from '../../base/http'
import { LONGEST_DELAY } from '../../base/poller'
import { tabStorage } from '../../base/storage'

const DEFAULT_TIMEOUT = 180 * 24 * 3600
const TOUCHES = ['load', 'click', 'keypress', 'change'] as const
/** Kept for the tab: the session has ended for the user, but the server has not heard of it. */
const FORGOTTEN = 'sessionToEnd'

interface Options {
  /** A lobby screen waits for its first visitor. */
  isKiosk: () => boolean
  /** The session is over. */
  expired: () => void
}

/** Ends the session of somebody who has left their screen. */
export class IdleTimeout {
  #timeout = 0
  #timer: number | undefined
  #lastActivity = 0
  #touched = false
  /** The other tabs share the session, so a touch there counts here. */
  readonly #otherTabs = new BroadcastChannel('auralo-touched')

  constructor(private readonly options: Options) {}

  /** Every record of the user brings the time-out anew; the time since the last touch goes on counting. */
  start(seconds?: number | null) {
    if (!this.#timeout) {
      this.#lastActivity = Date.now()
      for (const touch of TOUCHES) window.addEventListener(touch, this.#touch, { capture: true, passive: true })
      document.addEventListener('visibilitychange', this.check)
      this.#otherTabs.onmessage = this.#noteTouch
    }
    this.#timeout = Math.min((seconds || DEFAULT_TIMEOUT) * 1000, LONGEST_DELAY)
    this.check()
  }

  readonly #touch = () => {
    // Of a session that is over, no touch brings anything back.
    if (this.#isOver()) return this.check()
    this.#noteTouch()
    this.#otherTabs.postMessage(null)
  }

  readonly #noteTouch = () => {
    this.#touched = true
    this.#lastActivity = Date.now()
  }

  /** Timers of a sleeping device are late, so the clock decides; also called when the app comes back. */
  readonly check = () => {
    clearTimeout(this.#timer)
    if (!this.#timeout) return
    const left = this.#lastActivity + this.#timeout - Date.now()
    // Touches in other tabs that this one slept through are still on their way.
    if (this.#isOver()) this.#timer = window.setTimeout(() => (this.#isOver() ? this.#expire() : this.check()), 1000)
    else this.#timer = window.setTimeout(this.check, left > 0 ? left : this.#timeout)
  }

  #isOver() {
    return Date.now() >= this.#lastActivity + this.#timeout && (this.#touched || !this.options.isKiosk())
  }

  #expire() {
    this.#stop()
    tabStorage.set(FORGOTTEN, 'true')
    this.endForgottenSession().catch(() => {})
    this.options.expired()
  }

  #stop() {
    this.#timeout = 0
    for (const touch of TOUCHES) window.removeEventListener(touch, this.#touch, { capture: true })
    document.removeEventListener('visibilitychange', this.check)
    this.#otherTabs.onmessage = null
  }

  /**
   * Tells the server what it has not heard yet, and whether there was anything to tell. Rejects while the server cannot
   * be reached; nobody may go on with that session before.
   */
  async endForgottenSession(): Promise<boolean> {
    if (!tabStorage.get(FORGOTTEN)) return false
    await request('host', 'GET', '/logout/').catch((error: unknown) => {
      // The server ended it by itself.
      if (statusOf(error) !== 403) throw error
    })
    this.forgetSession()
    return true
  }

  /** Somebody has signed in anew: their session is not the one to end. */
  forgetSession() {
    tabStorage.remove(FORGOTTEN)
  }
}

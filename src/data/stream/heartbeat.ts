const DEFAULT_PERIOD = 10_000
/** A shorter period would flood the server or comes from an empty setting, so the default is used instead. */
const SHORTEST_PERIOD = 1000

/**
 * Detects a dead socket that still looks open: pings after one idle period, and times out after one without a reply.
 */
export class Heartbeat {
  #period = DEFAULT_PERIOD
  #timer: number | undefined
  /** A message was sent and nothing has been received since. */
  #waiting = false

  constructor(private readonly handlers: { ping: () => void; onTimeout: () => void }) {}

  /** In ms; takes effect from the next period. A non-numeric value is ignored. */
  setPeriod(duration: unknown = DEFAULT_PERIOD) {
    const period = Number(duration)
    if (Number.isFinite(period)) this.#period = period < SHORTEST_PERIOD ? DEFAULT_PERIOD : period
  }

  /** Starts the reply timeout. Further sent messages do not extend it. */
  sent() {
    if (this.#waiting) return
    this.#waiting = true
    this.#restartTimer()
  }

  received() {
    this.#waiting = false
    this.#restartTimer()
  }

  stop() {
    clearTimeout(this.#timer)
    this.#waiting = false
  }

  #restartTimer() {
    clearTimeout(this.#timer)
    this.#timer = window.setTimeout(
      () => (this.#waiting ? this.handlers.onTimeout() : this.handlers.ping()),
      this.#period,
    )
  }
}

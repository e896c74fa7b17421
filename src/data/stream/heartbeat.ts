const DEFAULT_PERIOD = 10_000
/** Anything shorter would be a storm, or a setting that reads as nothing. */
const SHORTEST_PERIOD = 1000

/** Notices a line that is dead though it looks open: after a quiet period it asks, after a silent one it gives up. */
export class Heartbeat {
  #period = DEFAULT_PERIOD
  #timer: number | undefined
  /** Something was sent, and nothing has come since. */
  #waiting = false

  constructor(private readonly line: { ask: () => void; giveUp: () => void }) {}

  /** Counts from the next period on. What reads as no number changes nothing. */
  setPeriod(duration: unknown = DEFAULT_PERIOD) {
    const period = Number(duration)
    if (Number.isFinite(period)) this.#period = period < SHORTEST_PERIOD ? DEFAULT_PERIOD : period
  }

  /** Further messages do not put off the end of the wait. */
  sent() {
    if (this.#waiting) return
    this.#waiting = true
    this.#begin()
  }

  received() {
    this.#waiting = false
    this.#begin()
  }

  stop() {
    clearTimeout(this.#timer)
    this.#waiting = false
  }

  #begin() {
    clearTimeout(this.#timer)
    this.#timer = window.setTimeout(() => (this.#waiting ? this.line.giveUp() : this.line.ask()), this.#period)
  }
}

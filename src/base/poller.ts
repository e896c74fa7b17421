/** Timers hold their delay in 32 bits; a longer one would fire at once. */
export const LONGEST_DELAY = 2147483647

/**
 * Calls `poll` periodically, with one timer and one request at a time. Pauses while the page is hidden or the device is
 * offline. A failed poll is retried after the normal period.
 */
export class Poller {
  #timer = 0
  #polledAt = 0
  /** A token that is replaced on every start, so that a poll from an earlier run does not schedule another one. */
  #run: object | null = null

  /** @param period returns the ms from the start of one poll to the next; evaluated after each poll settles */
  constructor(
    private readonly poll: () => Promise<unknown>,
    private readonly period: () => number,
  ) {}

  get running() {
    return this.#run !== null
  }

  /** Polls now and restarts the period. Returns the result of that first poll. */
  restart(): Promise<unknown> {
    return this.#next(this.#begin())
  }

  /** Schedules the next poll a full period from now. Use it when the data has just arrived by other means. */
  postpone() {
    this.#polledAt = Date.now()
    this.#wait(this.#begin())
  }

  stop() {
    this.#clearTimer()
    this.#run = null
  }

  #clearTimer() {
    clearTimeout(this.#timer)
    document.removeEventListener('visibilitychange', this.#schedule)
    window.removeEventListener('online', this.#schedule)
  }

  #begin(): object {
    this.stop()
    return (this.#run = {})
  }

  #next(run: object): Promise<unknown> {
    this.#clearTimer()
    this.#polledAt = Date.now()
    const result = this.poll()
    const scheduleNext = () => this.#wait(run)
    result.then(scheduleNext, scheduleNext)
    return result
  }

  #wait(run: object) {
    if (this.#run !== run) return
    document.addEventListener('visibilitychange', this.#schedule)
    window.addEventListener('online', this.#schedule)
    this.#schedule()
  }

  /** Timers pause while the device sleeps, so this also runs when the page becomes visible or goes online. */
  readonly #schedule = () => {
    clearTimeout(this.#timer)
    const period = Math.min(this.period(), LONGEST_DELAY)
    // Never more than a period, also when the clock was set back meanwhile.
    const wait = Math.min(Math.max(0, this.#polledAt + period - Date.now()), period)
    this.#timer = window.setTimeout(() => {
      if (!document.hidden && navigator.onLine) this.#next(this.#run!).catch(() => {})
    }, wait)
  }
}

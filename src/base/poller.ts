/** Timers hold their delay in 32 bits; a longer one would fire at once. */
export const LONGEST_DELAY = 2147483647

/**
 * Asks again and again: one timer, one question at a time, and none while nobody looks at the page or the device is
 * offline. A question that fails is asked again at its time like any other.
 */
export class Poller {
  #timer = 0
  #polledAt = 0
  /** A new one with every start, so that the answer to an older question leads to no further one. */
  #run: object | null = null

  /** @param period how long after a question began the next one follows, asked when its answer is there */
  constructor(
    private readonly poll: () => Promise<unknown>,
    private readonly period: () => number,
  ) {}

  get running() {
    return this.#run !== null
  }

  /** Asks now, begins the period anew and returns what the first question brings. */
  restart(): Promise<unknown> {
    return this.#next(this.#begin())
  }

  /** The answer came in another way: the next question follows a whole period from now. */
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
    const goOn = () => this.#wait(run)
    result.then(goOn, goOn)
    return result
  }

  #wait(run: object) {
    if (this.#run !== run) return
    document.addEventListener('visibilitychange', this.#schedule)
    window.addEventListener('online', this.#schedule)
    this.#schedule()
  }

  /** Timers stand still while the device sleeps, so theirs is set anew when the user or the network comes back. */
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

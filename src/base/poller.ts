/** Timers hold their delay in 32 bits; a longer one would fire at once. */
export const LONGEST_DELAY = 2147483647

/**
 * Asks again and again: one timer, one question at a time, and none while nobody looks at the page or the device is
 * offline. A question that fails is asked again at its time like any other.
 */
export class Poller {
  #timer = 0
  #asked = 0
  /** A new one with every start, so that the answer to an older question leads to no further one. */
  #run: object | null = null

  /** @param period how long after a question began the next one follows, asked when its answer is there */
  constructor(
    private readonly ask: () => Promise<unknown>,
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
    this.#asked = Date.now()
    this.#wait(this.#begin())
  }

  stop() {
    this.#rest()
    this.#run = null
  }

  #rest() {
    clearTimeout(this.#timer)
    document.removeEventListener('visibilitychange', this.#aim)
    window.removeEventListener('online', this.#aim)
  }

  #begin(): object {
    this.stop()
    return (this.#run = {})
  }

  #next(run: object): Promise<unknown> {
    this.#rest()
    this.#asked = Date.now()
    const answer = this.ask()
    const goOn = () => this.#wait(run)
    answer.then(goOn, goOn)
    return answer
  }

  #wait(run: object) {
    if (this.#run !== run) return
    document.addEventListener('visibilitychange', this.#aim)
    window.addEventListener('online', this.#aim)
    this.#aim()
  }

  /** Timers stand still while the device sleeps, so theirs is set anew when the user or the network comes back. */
  readonly #aim = () => {
    clearTimeout(this.#timer)
    const period = Math.min(this.period(), LONGEST_DELAY)
    // Never more than a period, also when the clock was set back meanwhile.
    const wait = Math.min(Math.max(0, this.#asked + period - Date.now()), period)
    this.#timer = window.setTimeout(() => {
      if (!document.hidden && navigator.onLine) this.#next(this.#run!).catch(() => {})
    }, wait)
  }
}

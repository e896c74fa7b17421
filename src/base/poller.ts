/** Timers hold their delay in 32 bits; a longer one would fire at once. */
export const LONGEST_DELAY = 2147483647

/**
 * Asks again and again: one timer, one question at a time, and none while nobody looks at the page.
 * A question that fails is asked again at its time like any other.
 */
export class Poller {
  #timer = 0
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
    this.#wait(this.#begin(), Date.now())
  }

  stop() {
    clearTimeout(this.#timer)
    document.removeEventListener('visibilitychange', this.#nextWhenSeen)
    this.#run = null
  }

  #begin(): object {
    this.stop()
    return (this.#run = {})
  }

  #next(run: object): Promise<unknown> {
    const asked = Date.now()
    const answer = this.ask()
    const goOn = () => this.#wait(run, asked)
    answer.then(goOn, goOn)
    return answer
  }

  #wait(run: object, asked: number) {
    if (this.#run !== run) return
    const wait = Math.min(Math.max(0, asked + this.period() - Date.now()), LONGEST_DELAY)
    this.#timer = window.setTimeout(this.#nextWhenSeen, wait)
  }

  readonly #nextWhenSeen = () => {
    if (document.hidden) return document.addEventListener('visibilitychange', this.#nextWhenSeen)
    document.removeEventListener('visibilitychange', this.#nextWhenSeen)
    if (this.#run) this.#next(this.#run).catch(() => {})
  }
}

import type { Iso, Ms } from '../src/base/records/common'

interface Timer {
  at: Ms
  run: () => void
}

/** The building's time. It runs like any clock until somebody sets, advances or freezes it; timers follow. */
export class Clock {
  #ahead = 0
  #frozenAt: Ms | null = null
  #timers = new Set<Timer>()
  #wake: NodeJS.Timeout | undefined

  now(): Ms {
    return this.#frozenAt ?? Date.now() + this.#ahead
  }

  set(now: Iso | Ms): void {
    const time = new Date(now).getTime()
    if (Number.isNaN(time)) throw new Error(`not a time: ${now}`)
    this.#move(time)
    this.#runDue()
  }

  /** Timers on the way run in their order, each at its own time. */
  advance(ms: number): void {
    const end = this.now() + ms
    for (let next = this.#next(); next && next.at <= end; next = this.#next()) {
      this.#move(Math.max(next.at, this.now()))
      this.#run(next)
    }
    this.#move(end)
    this.#sleep()
  }

  freeze(on: boolean): void {
    const now = this.now()
    this.#frozenAt = on ? now : null
    this.#move(now)
    this.#sleep()
  }

  /** Runs something later by this clock; the result calls it off. */
  after(ms: number, run: () => void): () => void {
    const timer = { at: this.now() + ms, run }
    this.#timers.add(timer)
    this.#sleep()
    return () => void this.#timers.delete(timer)
  }

  /** Real time again and no timers left. */
  reset(): void {
    clearTimeout(this.#wake)
    this.#timers.clear()
    this.#frozenAt = null
    this.#ahead = 0
  }

  #move(time: Ms): void {
    if (this.#frozenAt === null) this.#ahead = time - Date.now()
    else this.#frozenAt = time
  }

  #next(): Timer | undefined {
    return [...this.#timers].sort((a, b) => a.at - b.at)[0]
  }

  #run(timer: Timer): void {
    this.#timers.delete(timer)
    timer.run()
  }

  #runDue(): void {
    for (let next = this.#next(); next && next.at <= this.now(); next = this.#next()) this.#run(next)
    this.#sleep()
  }

  #sleep(): void {
    clearTimeout(this.#wake)
    const next = this.#next()
    if (!next || this.#frozenAt !== null) return
    // Node runs a longer timer at once.
    this.#wake = setTimeout(() => this.#runDue(), Math.min(Math.max(next.at - this.now(), 0), 2 ** 31 - 1)).unref()
  }
}

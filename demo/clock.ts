import type { Iso, Ms } from '../src/base/records/common'

interface Timer {
  at: Ms
  run: () => void
}

/** The demo server's clock. It follows real time, but tests can set, advance or freeze it. Its timers use this time. */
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
    if (Number.isNaN(time)) throw new Error(`Invalid time: ${now}`)
    this.#move(time)
    this.#runDue()
  }

  /** Moves the clock forward. Timers that become due run in order, each with the clock set to its due time. */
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

  /** Like setTimeout, but on this clock. Returns a function that cancels the timer. */
  after(ms: number, run: () => void): () => void {
    const timer = { at: this.now() + ms, run }
    this.#timers.add(timer)
    this.#sleep()
    return () => void this.#timers.delete(timer)
  }

  /** Returns to real time and cancels all timers. */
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
    // Node fires a timer immediately if its delay does not fit in 32 bits.
    this.#wake = setTimeout(() => this.#runDue(), Math.min(Math.max(next.at - this.now(), 0), 2 ** 31 - 1)).unref()
  }
}

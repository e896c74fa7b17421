import type { Iso, Ms } from '../src/base/records/common'
import { Clock } from './clock'

export interface WorldOptions {
  /** A different seed generates different bookings and temperatures. */
  seed?: number
  /** The initial time of the clock. Defaults to the real time. */
  now?: Iso
  /** Called for each request that the demo server has no handler for. */
  onUnexpected?: (description: string) => void
}

/** Holds all mutable state of the demo server. Everything else is derived from the seed. */
export class World {
  readonly clock = new Clock()
  /** The clock time at the last reset. Initial data, such as bookings, is placed relative to it. */
  startedAt: Ms = 0
  seed = 0
  /** Descriptions of the requests that had no handler. */
  unexpected: readonly string[] = []
  #state = new Map<unknown, unknown>()
  #start: WorldOptions

  constructor(start: WorldOptions = {}) {
    this.#start = start
    this.reset()
  }

  /** Returns a feature's state. `make` creates it on first use and is also its key. A reset discards the state. */
  of<T>(make: (world: World) => T): T {
    if (!this.#state.has(make)) this.#state.set(make, make(this))
    return this.#state.get(make) as T
  }

  reportUnexpected(description: string): void {
    this.unexpected = [...this.unexpected, description]
    this.#start.onUnexpected?.(description)
  }

  /** Restores the initial state, optionally with a different seed or start time. */
  reset(options: WorldOptions = {}): void {
    const { seed = 0, now } = { ...this.#start, ...options }
    this.clock.reset()
    if (now !== undefined) this.clock.set(now)
    this.startedAt = this.clock.now()
    this.seed = seed
    this.unexpected = []
    this.#state.clear()
  }
}

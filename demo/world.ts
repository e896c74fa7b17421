import type { Iso, Ms } from '../src/base/records/common'
import { Clock } from './clock'

export interface WorldOptions {
  /** Another number gives other bookings and temperatures. */
  seed?: number
  /** The time at which the building starts; without it, now. */
  now?: Iso
  /** Hears at once what nobody has prepared. */
  onUnexpected?: (what: string) => void
}

/** Everything that can change while the server runs. Whatever is not kept here follows from the seed. */
export class World {
  readonly clock = new Clock()
  /** What is there at the start may lie around this moment. */
  startedAt: Ms = 0
  seed = 0
  /** What was asked and nobody had prepared. */
  unexpected: readonly string[] = []
  #kept = new Map<unknown, unknown>()
  #start: WorldOptions

  constructor(start: WorldOptions = {}) {
    this.#start = start
    this.reset()
  }

  /** A feature's own state: made by the given function when first asked for, forgotten by a reset. */
  of<T>(make: (world: World) => T): T {
    if (!this.#kept.has(make)) this.#kept.set(make, make(this))
    return this.#kept.get(make) as T
  }

  expectedNothingLike(what: string): void {
    this.unexpected = [...this.unexpected, what]
    this.#start.onUnexpected?.(what)
  }

  /** Back to the start, or to another one. */
  reset(options: WorldOptions = {}): void {
    const { seed = 0, now } = { ...this.#start, ...options }
    this.clock.reset()
    if (now !== undefined) this.clock.set(now)
    this.startedAt = this.clock.now()
    this.seed = seed
    this.unexpected = []
    this.#kept.clear()
  }
}

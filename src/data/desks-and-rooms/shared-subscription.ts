import { deepEqual } from '../../base/utils/object-utils'

/**
 * A reference-counted subscription: the first holder opens it and the last one closes it. It uses the most recent
 * params among the current holders. If none has params, `open` receives undefined and applies its defaults.
 */
export class SharedSubscription<Params> {
  readonly #holders = new Set<{ params: Params | undefined }>()
  #running: { params: Params | undefined; unsubscribe: () => void } | undefined

  constructor(private readonly open: (params: Params | undefined) => () => void) {}

  /** Returns a function that releases this caller's hold. Calling it twice is harmless. */
  acquire(params?: Params): () => void {
    const holder = { params }
    this.#holders.add(holder)
    this.#sync()
    return () => {
      this.#holders.delete(holder)
      this.#sync()
    }
  }

  /** Reopens the subscription if it uses the default params. Call it when those defaults change. */
  refreshDefault() {
    if (this.#running && this.#running.params === undefined) this.reopen()
  }

  reopen() {
    this.#close()
    this.#sync()
  }

  #sync() {
    if (!this.#holders.size) return this.#close()
    const params = [...this.#holders].filter(holder => holder.params).at(-1)?.params
    if (this.#running && deepEqual(this.#running.params, params)) return
    this.#close()
    this.#running = { params, unsubscribe: this.open(params) }
  }

  #close() {
    this.#running?.unsubscribe()
    this.#running = undefined
  }
}

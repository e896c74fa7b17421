import { deepEqual } from '../../base/utils/object-utils'

/**
 * One subscription for all who need the same data: the first opens it, the last to go ends it. It follows the newest
 * wish of those who are still there; where nobody has one, `open` gets nothing and does what is usual.
 */
export class SharedSubscription<Params> {
  readonly #holders = new Set<{ params: Params | undefined }>()
  #running: { params: Params | undefined; end: () => void } | undefined

  constructor(private readonly open: (params: Params | undefined) => () => void) {}

  /** The result gives back this hold and no other. */
  acquire(params?: Params): () => void {
    const holder = { params }
    this.#holders.add(holder)
    this.#sync()
    return () => {
      this.#holders.delete(holder)
      this.#sync()
    }
  }

  /** What is usual has changed. */
  refreshDefault() {
    if (!this.#running || this.#running.params !== undefined) return
    this.#end()
    this.#sync()
  }

  #sync() {
    if (!this.#holders.size) return this.#end()
    const params = [...this.#holders].filter(holder => holder.params).at(-1)?.params
    if (this.#running && deepEqual(this.#running.params, params)) return
    this.#end()
    this.#running = { params, end: this.open(params) }
  }

  #end() {
    this.#running?.end()
    this.#running = undefined
  }
}

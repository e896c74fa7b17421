import { isSame } from '../../base/utils/object-utils'

/**
 * One subscription for all who need the same data: the first opens it, the last to go ends it. It follows the newest
 * wish of those who are still there; where nobody has one, `open` gets nothing and does what is usual.
 */
export class SharedSubscription<Wish> {
  readonly #holders = new Set<{ wish: Wish | undefined }>()
  #running: { wish: Wish | undefined; end: () => void } | undefined

  constructor(private readonly open: (wish: Wish | undefined) => () => void) {}

  /** The result gives back this hold and no other. */
  acquire(wish?: Wish): () => void {
    const holder = { wish }
    this.#holders.add(holder)
    this.#adapt()
    return () => {
      this.#holders.delete(holder)
      this.#adapt()
    }
  }

  /** What is usual has changed. */
  renewUsual() {
    if (!this.#running || this.#running.wish !== undefined) return
    this.#end()
    this.#adapt()
  }

  #adapt() {
    if (!this.#holders.size) return this.#end()
    const wish = [...this.#holders].filter(holder => holder.wish).at(-1)?.wish
    if (this.#running && isSame(this.#running.wish, wish)) return
    this.#end()
    this.#running = { wish, end: this.open(wish) }
  }

  #end() {
    this.#running?.end()
    this.#running = undefined
  }
}

import type { RequestOptions } from '../../base/http'
import type { Id, Ms } from '../../base/records/common'
import type { LocationDataBuilding } from './location-data'

/** After this time without a response, the next caller sends the request again. */
const REPEAT_AFTER: Ms = 10_000

export type LoadOptions = Required<Pick<RequestOptions, 'signal' | 'skipsCache'>>

/** Loads one building for all callers that need it. If the request is repeated, the first response counts for all. */
export class BuildingLoad {
  #callers = 0
  #sentAt: Ms = -Infinity
  #pendingRequests = 0
  #resolve!: (result: Promise<LocationDataBuilding> | undefined) => void
  readonly #controller = new AbortController()
  readonly #building = new Promise<LocationDataBuilding | undefined>(resolve => (this.#resolve = resolve))

  constructor(
    readonly id: Id,
    private readonly fetch: (options: LoadOptions) => Promise<LocationDataBuilding>,
  ) {}

  get hasEnded() {
    return this.#controller.signal.aborted
  }

  /**
   * Sends the request if necessary. Resolves to undefined if the load is cancelled. A caller stops waiting once
   * `alternative` settles, and gets that result instead. When no caller is left, the load is cancelled.
   */
  async waitFor<T = never>(alternative?: Promise<T>): Promise<LocationDataBuilding | undefined | T> {
    this.#callers++
    this.send()
    try {
      return await (alternative ? Promise.race([this.#building, alternative]) : this.#building)
    } finally {
      if (!--this.#callers) this.cancel()
    }
  }

  /** Sends the request, unless it was sent a short time ago. */
  send() {
    if (Date.now() - this.#sentAt < REPEAT_AFTER) return
    this.#sentAt = Date.now()
    const skipsCache = this.#pendingRequests > 0
    this.#pendingRequests++
    const request = this.fetch({ signal: this.#controller.signal, skipsCache })
    request.then(
      () => this.#end(request),
      () => --this.#pendingRequests || this.#end(request),
    )
  }

  cancel() {
    this.#end(undefined)
  }

  #end(result: Promise<LocationDataBuilding> | undefined) {
    this.#controller.abort()
    this.#resolve(result)
  }
}

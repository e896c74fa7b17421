import { HttpError } from '../../base/http'
import type { Id, Ms } from '../../base/records/common'
import type { LocationDataBuilding } from './location-data'

/** After this time without a response, the next caller sends the request again. */
const REPEAT_AFTER: Ms = 10_000

/**
 * Loads one building for all callers that need it. They share one request. If it has to be repeated, the first response
 * counts for all of them.
 */
export class BuildingLoad {
  /** The user waits for this building, so a refresh must not cut the request off. */
  isChange = false
  hasEnded = false
  #sentAt: Ms = -Infinity
  readonly #requests = new Set<AbortController>()
  #resolve!: (building: LocationDataBuilding | undefined) => void
  #reject!: (error: unknown) => void
  readonly #building = new Promise<LocationDataBuilding | undefined>((resolve, reject) => {
    this.#resolve = resolve
    this.#reject = reject
  })

  constructor(
    readonly id: Id,
    private readonly send: (signal: AbortSignal) => Promise<LocationDataBuilding>,
  ) {}

  /**
   * Resolves to undefined if the load is cancelled.
   *
   * @param timeout In ms. By default the caller waits for as long as it takes.
   */
  wait(timeout = 0): Promise<LocationDataBuilding | undefined> {
    const own = Date.now() - this.#sentAt < REPEAT_AFTER ? undefined : this.#request()
    if (!timeout) {
      this.isChange = true
      return this.#building
    }
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => {
        if (!this.isChange || this.#requests.size > 1) own?.abort()
        reject(new HttpError(0, `/location_data/${this.id}/`))
      }, timeout)
      this.#building.then(resolve, reject).finally(() => clearTimeout(timer))
    })
  }

  cancel() {
    this.#end()
    this.#resolve(undefined)
  }

  #request(): AbortController {
    const request = new AbortController()
    this.#requests.add(request)
    this.#sentAt = Date.now()
    this.send(request.signal).then(
      building => {
        this.#end()
        this.#resolve(building)
      },
      (error: unknown) => {
        this.#requests.delete(request)
        if (this.#requests.size) return
        this.#end()
        this.#reject(error)
      },
    )
    return request
  }

  #end() {
    this.hasEnded = true
    for (const request of this.#requests) request.abort()
    this.#requests.clear()
  }
}

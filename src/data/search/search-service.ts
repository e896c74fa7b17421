import type { GoOptions, ScreenName } from '../../base/screens'
import { useCurrentLocation } from '../location/current-location-store'
import { DESKS_FILTER, RESET_PARAMS, ROOMS_FILTER, validateFilter, type SearchParams } from './search-params'

/** What the search needs of the router. */
export interface SearchRouter {
  readonly current: { readonly name: ScreenName | ''; readonly params: Readonly<Record<string, unknown>> }
  /** The target of the navigation in progress, if any. */
  readonly destination: { name: ScreenName; params: Readonly<Record<string, unknown>> } | undefined
  includes(screen: ScreenName): boolean
  go(screen: ScreenName, params: Record<string, unknown>, options?: GoOptions): Promise<unknown>
  onLeave(left: (screen: ScreenName, params: Record<string, unknown>) => void): void
}

declare module '../../base/services' {
  interface ServiceRegistry {
    SearchService: SearchService
  }
}

/** The only writer of the search panel's state, which is stored in the URL. */
export class SearchService {
  /** The screen that the user last left, used for back navigation. */
  previousState: { name: ScreenName | ''; params: Record<string, unknown> } = { name: '', params: {} }
  #isGoingBack = false

  constructor(private readonly router: SearchRouter) {
    router.onLeave((name, params) => {
      this.previousState = { name, params }
      this.#isGoingBack = false
    })
  }

  /** The location that the user is viewing. */
  get currentLocation() {
    return useCurrentLocation().currentLocation
  }
  /** True until the server has reported where the user is. */
  get loading() {
    return !useCurrentLocation().loaded
  }
  /** Null while loading. */
  get zoneIsValid() {
    return this.loading ? null : this.currentLocation.zoneIsValid
  }

  /** Whether going back in the history would close the open panel and stay on this screen. */
  get closesByGoingBack() {
    const { name, params } = this.previousState
    return name === this.router.current.name && params['q'] !== true
  }

  /**
   * Undoes the history entry that opened the panel, if there is one: after a link or a page change there is not. Going
   * back takes a moment, in which a second call must not leave the page.
   */
  close() {
    if (!this.closesByGoingBack) this.q = false
    else if (!this.#isGoingBack) {
      this.#isGoingBack = true
      history.back()
    }
  }

  get params(): SearchParams {
    return { ...RESET_PARAMS, ...(this.router.current.params as Partial<SearchParams>) }
  }

  get q() {
    return this.params.q
  }
  set q(open: boolean) {
    // The booking pages keep their own filter while the panel is closed.
    const { router } = this
    const filter = router.includes('app.rooms') ? ROOMS_FILTER : router.includes('app.desks') ? DESKS_FILTER : ''
    void this.setParams(open ? { q: true } : { q: false, term: '', category: '', filter })
  }
  get open() {
    return this.q
  }
  set open(open: boolean) {
    this.q = open
  }
  get filter() {
    return this.params.filter
  }
  set filter(filter: string) {
    void this.setParams({ filter })
  }
  get category() {
    return this.params.category
  }
  set category(category: string) {
    void this.setParams({ category })
  }
  get term() {
    return this.params.term
  }
  set term(term: string | undefined) {
    void this.setParams({ term: term ?? '' })
  }
  get toFromActiveInput() {
    return this.params.toFromActiveInput
  }
  set toFromActiveInput(toFromActiveInput: SearchParams['toFromActiveInput']) {
    void this.setParams({ toFromActiveInput }, false)
  }

  hasFilter(filter: string): boolean {
    return this.filter.toLowerCase() === filter.toLowerCase()
  }

  /** A non-empty term opens the panel. During a navigation, the changes apply to its target screen. */
  setParams(changes: Partial<SearchParams>, replace = true, options: GoOptions = {}): Promise<unknown> {
    this.#isGoingBack = false
    const { name, params } = this.router.destination ?? this.router.current
    if (!name) return Promise.resolve()
    const next = { ...RESET_PARAMS, ...params, ...changes }
    next.filter = validateFilter(next.filter)
    next.q = next.q || next.term !== ''
    return this.router.go(name, next, { ...(replace && { location: 'replace' }), ...options })
  }
}

import type { Transition, UIRouter } from '@uirouter/core'
import { emit } from '../../base/events'
import { DEFAULT_ROUTE, type ScreenName } from '../../base/screens'
import { CurrentFeature } from '../../data/features/current-feature'
import { validateFilter } from '../../data/search/search-params'
import type { Screens, ScreenState } from './states'

/** Whether the feature that the screen needs is available at the user's current location. */
export function isAllowed({ needs }: ScreenState): boolean {
  if (!needs) return true
  const feature = CurrentFeature.get(needs.feature)
  return needs.anyOf.some(scope => feature.has(scope))
}

/** Redirects to the home page for unknown URLs and for screens that the user may not open. */
export function installGuards({ stateService, transitionService, urlService }: UIRouter, screens: Screens) {
  /** Saves the campaign parameters for analytics before a redirect drops them from the URL. */
  const saveCampaign = () => emit('tracker.saveCampaignParams', { params: urlService.search() })

  urlService.rules.when('/app/more', '/app/more/about')
  urlService.rules.otherwise(() => {
    saveCampaign()
    return DEFAULT_ROUTE.path
  })

  transitionService.onBefore({}, transition => {
    const screen = screens[transition.to().name as ScreenName]
    const params = transition.params()
    const redirect = isAllowed(screen) || screen.isExempt?.(params) ? screen.guard?.(params) : DEFAULT_ROUTE.name
    if (!redirect) return
    saveCampaign()
    // No parameters are inherited, so an open search panel closes too.
    return stateService.target(redirect, {}, { location: 'replace', inherit: false })
  })

  transitionService.onBefore({}, transition => {
    const params = transition.params() as { filter?: string }
    if (!params.filter || validateFilter(params.filter)) return
    return stateService.target(transition.to().name!, { ...params, filter: '' })
  })
}

/**
 * Cancels every transition that would close the current page while `mayLeave` returns false. Returns a function that
 * removes the guard.
 */
export function addLeaveGuard({ stateService, transitionService, urlService }: UIRouter, mayLeave: () => boolean) {
  const closesPage = (transition: Transition) => transition.exiting().length > 0
  const remove = transitionService.onBefore({}, transition => {
    if (!closesPage(transition) || mayLeave()) return
    // Back has already moved to the previous history entry. The router would overwrite that entry with this page's
    // address; pushing the address again keeps both.
    if (transition.originalTransition().options().source === 'url') {
      const { $current, params } = stateService
      urlService.url($current.url.format(params), false)
    }
    return false
  })
  return remove as () => void
}

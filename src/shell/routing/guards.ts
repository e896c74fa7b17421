import type { Transition, UIRouter } from '@uirouter/core'
import { emit } from '../../base/events'
import { DEFAULT_ROUTE, type ScreenName } from '../../base/screens'
import { CurrentFeature } from '../../data/features/current-feature'
import { validateFilter } from '../../data/search/search-params'
import type { Screens, ScreenState } from './states'

/** Whether the user has, in their present place, what the screen needs. */
export function isAllowed({ needs }: ScreenState): boolean {
  if (!needs) return true
  const feature = CurrentFeature.get(needs.feature)
  return needs.anyOf.some(scope => feature.has(scope))
}

/** Sends home who asks for a screen that is not for them, or for none. */
export function installGuards({ stateService, transitionService, urlService }: UIRouter, screens: Screens) {
  /** Analytics wants to know which campaign brought somebody, also when the address is about to change. */
  const keepCampaign = () => emit('tracker.saveCampaignParams', { params: urlService.search() })

  urlService.rules.when('/app/more', '/app/more/about')
  urlService.rules.otherwise(() => {
    keepCampaign()
    return DEFAULT_ROUTE.path
  })

  transitionService.onBefore({}, transition => {
    const screen = screens[transition.to().name as ScreenName]
    const redirect = isAllowed(screen) ? screen.guard?.(transition.params()) : DEFAULT_ROUTE.name
    if (!redirect) return
    keepCampaign()
    // Not even an open search panel comes along.
    return stateService.target(redirect, {}, { location: 'replace', inherit: false })
  })

  transitionService.onBefore({}, transition => {
    const params = transition.params() as { filter?: string }
    if (!params.filter || validateFilter(params.filter)) return
    return stateService.target(transition.to().name!, { ...params, filter: '' })
  })
}

/** Cancels every transition that would close the current page while `mayLeave` returns false. Returns its removal. */
export function addLeaveGuard({ stateService, transitionService, urlService }: UIRouter, mayLeave: () => boolean) {
  const closesPage = (transition: Transition) => transition.exiting().length > 0
  const remove = transitionService.onBefore({}, transition => {
    if (!closesPage(transition) || mayLeave()) return
    // Back has already moved to the previous history entry. The router would overwrite that entry with this page's
    // address; pushing the address again keeps both.
    if (transition.originalTransition().options().source === 'url') {
      const { $current, params } = stateService
      urlService.url($current.url.format(params))
    }
    return false
  })
  return remove as () => void
}

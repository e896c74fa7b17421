import type { UIRouter } from '@uirouter/core'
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
    if (isAllowed(screens[transition.to().name as ScreenName])) return
    keepCampaign()
    // Not even an open search panel comes along.
    return stateService.target(DEFAULT_ROUTE.name, DEFAULT_ROUTE.params, { ...DEFAULT_ROUTE.options, inherit: false })
  })

  transitionService.onBefore({}, transition => {
    const params = transition.params() as { filter?: string }
    if (!params.filter || validateFilter(params.filter)) return
    return stateService.target(transition.to().name!, { ...params, filter: '' })
  })
}

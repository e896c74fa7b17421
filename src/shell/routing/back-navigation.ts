import type { RawParams, Transition } from '@uirouter/core'
import type { Phone } from '../../base/phone'
import { DEFAULT_ROUTE, type GoOptions, type ScreenName } from '../../base/screens'
import { useNav } from '../../data/app/nav-store'
import { RESET_PARAMS } from '../../data/search/search-params'
import { pressBackControl } from '../../kit/focus/back-control'

interface Router {
  go: (screen: ScreenName, params: RawParams, options: GoOptions) => unknown
  onStart: (listener: (transition: Transition) => void) => unknown
}

/** Goes to the previous screen, or to the home page if there is no history (after a deep link). */
export function goBack(router: Pick<Router, 'go'>) {
  if (history.length === 1) return void router.go(DEFAULT_ROUTE.name, { ...RESET_PARAMS }, DEFAULT_ROUTE.options)
  useNav().setGoingBack(true)
  history.back()
}

/** Tracks the navigation direction for the page slide animation, and handles the device's back button. */
export function installBackNavigation(phone: Phone, router: Router) {
  const nav = useNav()

  router.onStart(transition => {
    const [from, to] = [transition.from().name ?? '', transition.to().name ?? '']
    const up = transition.options().location === 'replace' && from.startsWith(`${to}.`) && to !== 'app'
    if (from && from !== to && (to === DEFAULT_ROUTE.name || up)) nav.setGoingBack(true)
  })

  if (!phone.isMobileApp) return window.addEventListener('popstate', () => nav.setGoingBack(true))
  phone.onBackButton(() => {
    if (pressBackControl()) return
    // An open search panel adds query parameters, so Back then closes the panel instead of exiting.
    if (location.hash === `#${DEFAULT_ROUTE.path}`) return phone.exitApp()
    goBack(router)
  })
}

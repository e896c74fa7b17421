import type { Phone } from '../../base/phone'
import { dataWhenAvailable } from '../../base/promises'
import { settings } from '../../base/settings'
import type { Router } from '../../shell/routing/router'
import { trackClicks } from './click-tracking'
import { RavenService } from './raven-service'
import { Tracker } from './tracker'

/** In ms. On a slow line the clients would hold up what the first screen asks for. */
const HEAD_START = 4000

/** Who acts or leaves sooner is still counted. */
const firstDeed = () =>
  new Promise(resolve => {
    setTimeout(resolve, HEAD_START)
    for (const deed of ['pointerdown', 'keydown', 'visibilitychange']) addEventListener(deed, resolve, { once: true })
  })

/** Tells the maker of faults and of use; the clients for it come after the first screen, and only where they may. */
export function installReports(phone: Phone, router: Router) {
  const firstScreen = dataWhenAvailable(() => router.current.name)().then(firstDeed)

  new RavenService(phone.isMobileApp, async dsn => {
    await firstScreen
    return (await import('./error-client')).startErrorReports(dsn)
  })

  if (!settings.analyticsURL) return
  const tracker = new Tracker(phone, router, async token => {
    await firstScreen
    return (await import('./analytics-client')).startAnalytics(token, settings.analyticsURL)
  })
  trackClicks(tracker, phone.isMobileApp)
}

import type { Phone } from '../../base/phone'
import { dataWhenAvailable } from '../../base/promises'
import { settings } from '../../base/settings'
import type { Router } from '../../shell/routing/router'
import { trackClicks } from './click-tracking'
import { RavenService } from './raven-service'
import { Tracker } from './tracker'

/** Tells the maker of faults and of use; the clients for it come after the first screen, and only where they may. */
export function followReports(phone: Phone, router: Router) {
  const firstScreen = dataWhenAvailable(() => router.current.name)

  new RavenService(phone.isMobileApp, async dsn => {
    await firstScreen()
    return (await import('./error-client')).startErrorReports(dsn)
  })

  if (!settings.analyticsURL) return
  const tracker = new Tracker(phone, router, async token => {
    await firstScreen()
    return (await import('./analytics-client')).startAnalytics(token, settings.analyticsURL)
  })
  trackClicks(tracker, phone.isMobileApp)
}

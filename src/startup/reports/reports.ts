import type { Phone } from '../../base/phone'
import { dataWhenAvailable } from '../../base/promises'
import { settings } from '../../base/settings'
import type { Router } from '../../shell/routing/router'
import { trackClicks } from './click-tracking'
import { RavenService } from './raven-service'
import { Tracker } from './tracker'

/** In ms. Delays loading the reporting clients, which would compete with the first screen on a slow network. */
const HEAD_START = 4000

/** Resolves after `HEAD_START`, or earlier if the user interacts or leaves, so that short visits are still tracked. */
const interactionOrTimeout = () =>
  new Promise(resolve => {
    setTimeout(resolve, HEAD_START)
    for (const type of ['pointerdown', 'keydown', 'visibilitychange']) addEventListener(type, resolve, { once: true })
  })

/** Sets up error reporting and analytics. Each client is loaded after the first screen, and only if it is enabled. */
export function installReports(phone: Phone, router: Router) {
  const firstScreen = dataWhenAvailable(() => router.current.name)().then(interactionOrTimeout)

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

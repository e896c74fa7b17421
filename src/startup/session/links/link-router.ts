import type { Phone } from '../../../base/phone'
import { dataWhenAvailable } from '../../../base/promises'
import { settings } from '../../../base/settings'
import { useCurrentFeatures } from '../../../data/features/current-features-store'
import type { Router } from '../../../shell/routing/router'
import type { AppService } from '../app-service'
import { sortLink } from './sort-link'

declare global {
  /** The phone calls it when somebody opens a link of the app's own scheme. */
  var handleOpenURL: ((url: string) => void) | undefined
}

/** Follows the links with which the system opens the app, or reaches it while it runs. */
export function listenForLinks(phone: Phone, appService: AppService, router: Router) {
  /** The page's own address leads to the first screen, and would take the place of what a link opens before. */
  const firstScreen = dataWhenAvailable(() => useCurrentFeatures().known && router.includes('app'))

  function handleURL(url: string) {
    const link = sortLink(url, settings.corporateSiteDomain)
    if (link?.kind === 'intune') void signInWithIntune(link)
    if (link?.kind === 'authenticate') appService.setAuthenticateURL(link.link)
    if (link?.kind === 'page') void appService.openInAppBrowser(link.url)
    if (link?.kind === 'screen')
      void firstScreen().then(() => {
        // It would cover the screen.
        appService.closeInAppBrowser()
        void router.open(link)
      })
  }

  async function signInWithIntune(who: Parameters<Phone['intune']['signIn']>[0]) {
    // Somebody else's link must not replace the user who is there.
    if (appService.isSignedIn) return
    appService.closeInAppBrowser()
    try {
      const { token, restartRequired } = await phone.intune.signIn(who)
      appService.setAuthenticateURL({ code: token, email: who.email, isIntuneFlow: true, restartRequired })
    } catch {
      appService.startOver()
    }
  }

  globalThis.handleOpenURL = url => {
    if (url.startsWith('auralo://')) handleURL(url)
  }
  void phone.ready.then(() => phone.onLink(handleURL))
}

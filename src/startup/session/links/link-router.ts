import type { Phone } from '../../../base/phone'
import { dataWhenAvailable } from '../../../base/promises'
import { settings } from '../../../base/settings'
import { useCurrentFeatures } from '../../../data/features/current-features-store'
import type { Router } from '../../../shell/routing/router'
import type { AppService } from '../app-service'
import { sortLink } from './sort-link'

declare global {
  /** Called by the native shell when the user opens an `auralo://` link. */
  var handleOpenURL: ((url: string) => void) | undefined
}

/** Handles deep links, both at launch and while the app is running. */
export function listenForLinks(phone: Phone, appService: AppService, router: Router) {
  /** Links wait for the initial navigation, which would otherwise replace the screen that they open. */
  const firstScreen = dataWhenAvailable(() => useCurrentFeatures().known && router.includes('app'))

  function handleURL(url: string) {
    const link = sortLink(url, settings.corporateSiteDomain)
    if (link?.kind === 'intune') void signInWithIntune(link)
    if (link?.kind === 'authenticate') appService.setAuthenticateURL(link.link)
    if (link?.kind === 'page') void appService.openInAppBrowser(link.url)
    if (link?.kind === 'screen')
      void firstScreen().then(() => {
        // An open in-app browser would cover the linked screen.
        appService.closeInAppBrowser()
        void router.open(link)
      })
  }

  async function signInWithIntune(credentials: Parameters<Phone['intune']['signIn']>[0]) {
    // A link must not replace the signed-in user with another one.
    if (appService.isSignedIn) return
    appService.closeInAppBrowser()
    try {
      const { token, restartRequired } = await phone.intune.signIn(credentials)
      appService.setAuthenticateURL({ code: token, email: credentials.email, isIntuneFlow: true, restartRequired })
    } catch {
      appService.startOver()
    }
  }

  globalThis.handleOpenURL = url => {
    if (url.startsWith('auralo://')) handleURL(url)
  }
  void phone.ready.then(() => phone.onLink(handleURL))
}

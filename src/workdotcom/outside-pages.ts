import { trackEvent } from '../base/analytics'
import { isPage } from '../base/app-links'
import { inAppBrowserOptions, usePhone, type BrowserEvents } from '../base/phone'
import { outsideAddress } from '../kit/links/open-outside'
import { showErrorToast } from '../kit/toasts/error-toast'
import { useWorkdotcom } from './workdotcom-store'

const refreshCard = () => useWorkdotcom().refreshState()

function visibilitychangeListenerOnce() {
  if (document.hidden) return
  document.removeEventListener('visibilitychange', visibilitychangeListenerOnce)
  refreshCard()
}

/** Opens a page of Work.com: in the in-app browser on the phone; on the web in a new tab, refreshing on return. */
function openPage(address: string, handlers: BrowserEvents) {
  const url = address ? outsideAddress(address) : undefined
  if (!url || !isPage(url)) return void showErrorToast()
  const phone = usePhone()
  if (!phone.isMobileApp) document.addEventListener('visibilitychange', visibilitychangeListenerOnce)
  return phone.openInAppBrowser(url.href, inAppBrowserOptions(phone.device), handlers)
}

export function openSurvey(surveyUrl: string) {
  trackEvent('Work.com Survey Opened')
  openPage(surveyUrl, { exit: refreshCard })
}

/** The sign-in is over when the browser reaches the address in the login URL's `redirect_uri`. */
export function openSignIn(loginUrl: string) {
  trackEvent('Work.com Sign In Click')
  const redirectUrl = outsideAddress(loginUrl)?.searchParams.get('redirect_uri')
  const browser = openPage(loginUrl, {
    loadStop(url) {
      if (!redirectUrl || !url.startsWith(redirectUrl)) return
      browser?.close()
      refreshCard()
    },
  })
}

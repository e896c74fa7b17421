import { isPage } from '../../base/app-links'
import { usePhone } from '../../base/phone'
import { outsideAddress } from './open-outside'

/** Where to go instead when the phone does not have the app. */
export interface MissingApp {
  /** Also for who is on the web page; without one the link leads nowhere. */
  fallback?: string | undefined
  /** The app's package name. */
  androidId?: string | undefined
  androidStore?: string | undefined
  iosStore?: string | undefined
}

/** The system's shops have schemes of their own. */
const shops = ['market:', 'itms:', 'itms-apps:', 'itms-appss:']

function openInBrowser(address: string | undefined, schemes: readonly string[] = []) {
  const url = address ? outsideAddress(address) : undefined
  if (url && (isPage(url) || schemes.includes(url.protocol))) usePhone().openInSystemBrowser(url.href)
}

/** Opens another app, or offers the way to it. */
export async function openInApp(address: string, { fallback, androidId, androidStore, iosStore }: MissingApp) {
  const phone = usePhone()
  const app = outsideAddress(address)
  const instead = fallback ? outsideAddress(fallback) : undefined
  if (!app || !instead) return
  if (!phone.isMobileApp) return openInBrowser(fallback)
  if (await phone.launchApp(app.href)) return
  const isAndroid = phone.device.platform === 'Android'
  if (isAndroid && androidId && (await phone.launchApp(instead.href, androidId))) return
  openInBrowser(isAndroid ? androidStore : iosStore, shops)
}

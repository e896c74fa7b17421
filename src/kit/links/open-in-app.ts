import { isPage } from '../../base/app-links'
import { usePhone } from '../../base/phone'
import { outsideAddress } from './open-outside'

/** Where to go instead when the phone does not have the app. */
export interface MissingApp {
  /** A fallback URL, also used in the web app. Without it the link does nothing. */
  fallback?: string | undefined
  /** The app's package name. */
  androidId?: string | undefined
  androidStore?: string | undefined
  iosStore?: string | undefined
}

/** The URL schemes of the app stores. */
const storeSchemes = ['market:', 'itms:', 'itms-apps:', 'itms-appss:']

function openInBrowser(address: string | undefined, schemes: readonly string[] = []) {
  const url = address ? outsideAddress(address) : undefined
  if (url && (isPage(url) || schemes.includes(url.protocol))) usePhone().openInSystemBrowser(url.href)
}

/** Opens another app, or its store page if it is not installed. The web app opens the fallback URL instead. */
export async function openInApp(address: string, { fallback, androidId, androidStore, iosStore }: MissingApp) {
  const phone = usePhone()
  const app = outsideAddress(address)
  const fallbackUrl = fallback ? outsideAddress(fallback) : undefined
  if (!app || !fallbackUrl) return
  if (!phone.isMobileApp) return openInBrowser(fallback)
  if (await phone.launchApp(app.href)) return
  const isAndroid = phone.device.platform === 'Android'
  if (isAndroid && androidId && (await phone.launchApp(fallbackUrl.href, androidId))) return
  openInBrowser(isAndroid ? androidStore : iosStore, storeSchemes)
}

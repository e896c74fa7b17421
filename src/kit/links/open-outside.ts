import { isPage } from '../../base/app-links'
import { http } from '../../base/http'
import { usePhone } from '../../base/phone'

/** They run code or read files in the name of the app. */
const refused = ['javascript:', 'vbscript:', 'data:', 'blob:', 'file:', 'about:']

/** An address from a server, a message or a card, fit for a link; nothing when it must not be followed. */
export function outsideAddress(address: string): URL | undefined {
  try {
    // On the phone, the page's own address is a file.
    const url = new URL(address, http.server || location.origin)
    return refused.includes(url.protocol) ? undefined : url
  } catch {
    return undefined
  }
}

let openInAppBrowser: ((address: string) => void) | undefined

/** On the phone, the session shows pages inside the app. */
export function installInAppBrowser(open: (address: string) => void) {
  openInAppBrowser = open
}

/** Leaves the app for another page, or for the program that the system has for a `mailto:` or `tel:`. */
export function openOutside(address: string) {
  const url = outsideAddress(address)
  if (!url) return
  const phone = usePhone()
  if (isPage(url) && phone.isMobileApp && openInAppBrowser) openInAppBrowser(url.href)
  else if (isPage(url) || phone.isMobileApp) phone.openInSystemBrowser(url.href)
  // A new window for it would stay behind, empty.
  else location.assign(url.href)
}

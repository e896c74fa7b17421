import { isPage } from '../../base/app-links'
import { http } from '../../base/http'
import { usePhone } from '../../base/phone'

/** These schemes could run code or read files with the app's privileges. */
const blockedSchemes = ['javascript:', 'vbscript:', 'data:', 'blob:', 'file:', 'about:']

/** Resolves an untrusted address from a server, a message or a card. Returns undefined if it is invalid or unsafe. */
export function outsideAddress(address: string): URL | undefined {
  try {
    // In the phone app the origin is a local file, so relative addresses resolve against the server.
    const url = new URL(address, http.server || location.origin)
    return blockedSchemes.includes(url.protocol) ? undefined : url
  } catch {
    return undefined
  }
}

/** Opens a web page in the system browser (a new tab on the web), or the system's handler for a link such as `mailto:` or `tel:`. */
export function openOutside(address: string) {
  const url = outsideAddress(address)
  if (!url) return
  const phone = usePhone()
  if (isPage(url) || phone.isMobileApp) phone.openInSystemBrowser(url.href)
  // Opening a `mailto:` or `tel:` link in a new window would leave an empty tab behind.
  else location.assign(url.href)
}

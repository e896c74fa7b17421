import { pageAt } from '../base/app-links'
import { http } from '../base/http'
import type { Phone } from '../base/phone'
import { settings } from '../base/settings'
import { safeLocalStorage } from '../base/storage'
import { t } from '../base/translator'
import { useApp } from '../data/app/app-store'
import { texts } from './texts'

const KEY = 'serverURL'

/** From now on the app talks to this server. */
export function changeServer(address: string) {
  http.server = address
  useApp().updateServerURL(address)
}

/** The next start begins with this server. */
export const keepServer = (address: string) => safeLocalStorage.set(KEY, address)

/** On the web the page's own server; on the phone that of the last time, else the one that the app was built for. */
export function chooseServer(phone: Phone) {
  if (!phone.isMobileApp) return changeServer('')
  const stored = safeLocalStorage.get(KEY)
  if (typeof stored !== 'string' || !stored) {
    changeServer(settings.initialServerURL)
    keepServer(settings.initialServerURL)
    return
  }
  const staging = settings.stagingHost !== '' && stored.includes(settings.stagingHost)
  // Only tells the maker that such an address still turns up; nobody waits for the answer.
  if (staging) new Image().src = `${settings.initialServerURL}/serverURLBugTracking`
  changeServer(staging ? settings.initialServerURL : stored)
}

/** A device manager's address wins over a stored one at every start; the result is empty where there is none. */
export function imposeServer(configured: unknown, phone: Phone): string {
  if (typeof configured !== 'string' || !configured) return ''
  const address = pageAt(configured)?.origin
  if (!address) {
    void phone.alert(t(texts.invalidServer))
    return ''
  }
  changeServer(address)
  keepServer(address)
  return address
}

import { pageAt } from '../base/app-links'
import { http } from '../base/http'
import type { Phone } from '../base/phone'
import { settings } from '../base/settings'
import { safeLocalStorage } from '../base/storage'
import { t } from '../base/translator'
import { useApp } from '../data/app/app-store'
import { texts } from './texts'

const KEY = 'serverURL'

/** Sends all further requests to this server, without persisting the choice. */
export function changeServer(address: string) {
  http.server = address
  useApp().updateServerURL(address)
}

/** Persists the server for the next app start. */
export const persistServer = (address: string) => safeLocalStorage.set(KEY, address)

/** Selects the server at startup: the page's origin on the web; on the phone the stored one, or the build's default. */
export function chooseServer(phone: Phone) {
  if (!phone.isMobileApp) return changeServer('')
  const stored = safeLocalStorage.get(KEY)
  if (typeof stored !== 'string' || !stored) {
    changeServer(settings.initialServerURL)
    persistServer(settings.initialServerURL)
    return
  }
  const staging = settings.stagingHost !== '' && stored.includes(settings.stagingHost)
  // A fire-and-forget ping that reports that a staging URL was found in storage.
  if (staging) new Image().src = `${settings.initialServerURL}/serverURLBugTracking`
  changeServer(staging ? settings.initialServerURL : stored)
}

/**
 * Applies the server URL set by device management, overriding the stored one. Returns its origin, or '' if it is
 * missing or invalid.
 */
export function applyManagedServer(configured: unknown, phone: Phone): string {
  if (typeof configured !== 'string' || !configured) return ''
  const url = pageAt(configured)
  if (!url) {
    void phone.alert(t(texts.invalidServer))
    return ''
  }
  const address = url.origin + url.pathname.replace(/\/$/, '')
  changeServer(address)
  persistServer(address)
  return address
}

import { http } from '../base/http'
import type { Phone } from '../base/phone'
import { settings } from '../base/settings'
import { safeLocalStorage } from '../base/storage'
import { t } from '../base/translator'
import { useApp } from '../data/app/app-store'
import { texts } from './texts'

const KEY = 'serverURL'

/** From now on the app talks to this server. */
function useServer(address: string) {
  http.server = address
  useApp().updateServerURL(address)
}

/** On the web the page's own server; on the phone that of the last time, else the one that the app was built for. */
export function chooseServer(phone: Phone) {
  if (!phone.isMobileApp) return useServer('')
  const stored = safeLocalStorage.get(KEY)
  if (typeof stored !== 'string' || !stored) {
    useServer(settings.initialServerURL)
    safeLocalStorage.set(KEY, settings.initialServerURL)
    return
  }
  const staging = settings.stagingHost !== '' && stored.includes(settings.stagingHost)
  // Only tells the maker that such an address still turns up; nobody waits for the answer.
  if (staging) new Image().src = `${settings.initialServerURL}/serverURLBugTracking`
  useServer(staging ? settings.initialServerURL : stored)
}

/** A device manager's address wins over a stored one at every start. */
export function imposeServer(configured: unknown, phone: Phone) {
  if (typeof configured !== 'string' || !configured) return
  if (!/^https?:\/\/\S/.test(configured)) return void phone.alert(t(texts.invalidServer))
  const address = configured.replace(/\/\s*$/, '')
  useServer(address)
  safeLocalStorage.set(KEY, address)
}

import { trackEvent } from '../base/analytics'
import { http, type HttpError } from '../base/http'
import type { Phone } from '../base/phone'
import { settings } from '../base/settings'
import { safeLocalStorage, tabStorage } from '../base/storage'
import { t } from '../base/translator'
import { modalizer } from '../kit/modals/modalizer'
import type { AppService } from './session/app-service'
import { csrfCookie } from './session/csrf-cookie'
import { texts } from './texts'

/** A 403 from these paths does not log the user out: sign-in and logout handle it, and static files need no session. */
const noLogoutPaths = ['/whoami', '/logout/', '/authenticate/', '/static/']
const RELOAD_DELAY = 60000

interface AppLinks {
  app_links?: { android?: string; ios?: string }
}

/** The phone build cannot read the server's CSRF cookie, so a copy is stored in tab storage under this key. */
const TOKEN = 'csrftoken'
const token = () => csrfCookie() || (tabStorage.get(TOKEN) ?? '')

/** In ms. Writes go out without a fresh token if the cookie plugin has not responded by then. */
const TOKEN_WAIT = 3000
let tokenCopied: Promise<void> | undefined

/** Reads the token of the phone's current session into tab storage. */
export function copyToken(phone: Phone): Promise<void> {
  const copied = phone.cookie(http.server, TOKEN).then(token => void tabStorage.set(TOKEN, token), console.warn)
  return (tokenCopied = Promise.race([copied, new Promise<void>(resolve => setTimeout(resolve, TOKEN_WAIT))]))
}

/**
 * Sets the headers of `request('host', …)` calls, and handles 403, 406 and API version mismatches for the whole app.
 */
export function installHostRequests(phone: Phone, appService: AppService) {
  let reloading = false
  let alerting = false

  http.token = token
  http.whenTokenKnown = phone.isMobileApp ? () => tokenCopied ?? copyToken(phone) : undefined
  if (settings.appVersion) http.headers['Accept'] = `application/json;app_version=${settings.appVersion}`
  void phone.ready.then(() => {
    http.headers['uuid'] = phone.device.uuid
    http.headers['platform'] = phone.device.platform.toLowerCase()
  })

  // A building owner can forbid caching on phones. Until caching is allowed, every request clears the cache.
  http.onRequest = () => {
    if (!phone.isMobileApp || safeLocalStorage.get('cacheOption') === true) return
    void phone.ready.then(() => phone.clearCache()).catch(console.warn)
  }

  http.onResponse = reply => {
    const version = Number.parseInt(reply.headers.get('Auralo-Api-Version') ?? '')
    if (phone.isMobileApp || !(version > settings.apiVersion)) return
    trackEvent('Reload from API version mismatch', {
      'Client API Version': settings.apiVersion,
      'Server API Version': version,
    })
    if (reloading) return
    reloading = true
    setTimeout(() => modalizer('reloadModal').open(), RELOAD_DELAY)
  }

  http.onError = (error, path) => {
    if (error.status === 403 && !noLogoutPaths.some(prefix => `/${path.replace(/^\//, '')}`.startsWith(prefix))) {
      if (!phone.isMobileApp && error.url.includes('/_current/')) appService.showSessionTimeout(error.url)
      else appService.logOutAfter403(error.url)
    }
    if (error.status === 406 && phone.isMobileApp && !alerting) {
      alerting = true
      void offerUpgrade(error).finally(() => (alerting = false))
    }
  }

  async function offerUpgrade({ url, body }: HttpError) {
    trackEvent('Forced App Upgrade via 406', { 'URL Attempted': url })
    await phone.ready
    await phone.alert(t(texts.unsupported), 'Auralo', t(texts.upgrade))
    const links = (body as AppLinks | undefined)?.app_links
    const store = phone.device.platform === 'Android' ? links?.android : links?.ios
    if (store) phone.openInSystemBrowser(store)
  }
}

/*
 * Reads the managed configuration and passes it on to the app store, the server address and the
 * sign-in browser.
 */
import type { Phone } from '../base/phone'
import { safeLocalStorage } from '../base/storage'
import { useApp } from '../data/app/app-store'
import { applyManagedServer } from './server-address'
import type { SignInBrowser } from './session/sign-in/sign-in-browser'

const CACHE_CLEARED = 'CacheClearedForAndroid'

/** Applies the server and email set by mobile device management (MDM). Must run before sign-in. */
export async function applyManagedConfiguration(phone: Phone, browser: SignInBrowser) {
  // A failed or empty lookup becomes an empty object, so startup continues without managed values.
  const { emailAddress, email, serverURL } = (await phone.managedConfiguration().catch(() => null)) ?? {}
  const user = emailAddress || email
  useApp().customerEdition = Boolean(user)
  document.body.classList.add('disable-selection')
  const server = applyManagedServer(serverURL, phone)
  // The configuration is untyped: an email of 42 would set `customerEdition` but arrive here as an
  // empty string.
  browser.managed = { server, email: typeof user === 'string' ? user : '' }
  if (phone.device.platform !== 'Android' || safeLocalStorage.get(CACHE_CLEARED)) return
  // Stored only after success, so a failed clearing is tried again at the next start.
  phone.clearCache().then(() => safeLocalStorage.set(CACHE_CLEARED, true), console.warn)
}

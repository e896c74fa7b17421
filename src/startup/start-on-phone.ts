import { emit, on } from '../base/events'
import type { Phone } from '../base/phone'
import { DEFAULT_ROUTE } from '../base/screens'
import type { ServiceRegistry } from '../base/services'
import { followPushPrompt } from '../data/device/push-notifications'
import { keepScrollOnInputBlur, lockOrientation } from './device-quirks'
import { applyManagedConfiguration } from './managed-configuration'
import { listenForLinks } from './session/links/link-router'
import { listenForOutsideLinks } from './session/links/outside-links'
import { SignInBrowser } from './session/sign-in/sign-in-browser'

/** Startup of the phone build: sets up sign-in and deep links, then fetches the user once the plugins are ready. */
export async function startOnPhone(phone: Phone, { router, AppService, UserService, InitService }: ServiceRegistry) {
  function enterApp() {
    const { name, params, options } = DEFAULT_ROUTE
    if (router.includes('splash')) void router.go(name, params, options)
    emit('AuthenticateSuccess')
  }
  const browser = new SignInBrowser(phone, enterApp, () => UserService.updateInfo(true))
  AppService.browser = browser
  listenForLinks(phone, AppService, router)
  listenForOutsideLinks(AppService)
  followPushPrompt()

  await phone.ready
  await applyManagedConfiguration(phone, browser)
  lockOrientation(phone)
  keepScrollOnInputBlur(phone)
  const begin = (force: boolean) => {
    UserService.updateInfo(force)
    UserService.getUserInfoThen(InitService.initialize)
  }
  // If the app was already initialized, it reloads: its data belongs to the previous session, perhaps another user's.
  on('AuthenticateSuccess', () => void (InitService.reset() || begin(true)))
  begin(false)
}

import { emit, on } from '../base/events'
import type { Phone } from '../base/phone'
import { DEFAULT_ROUTE } from '../base/screens'
import type { ServiceRegistry } from '../base/services'
import { keepScrollOnInputBlur, lockOrientation } from './device-quirks'
import { applyManagedConfiguration } from './managed-configuration'
import { listenForLinks } from './session/links/link-router'
import { listenForOutsideLinks } from './session/links/outside-links'
import { SignInBrowser } from './session/sign-in/sign-in-browser'

/** The phone signs people in by itself, follows links into the app, and begins once its plugins answer. */
export async function startOnPhone(phone: Phone, { router, AppService, UserService, InitService }: ServiceRegistry) {
  const browser = new SignInBrowser(phone, () => {
    const { name, params, options } = DEFAULT_ROUTE
    if (router.includes('splash')) void router.go(name, params, options)
    emit('AuthenticateSuccess')
  })
  AppService.browser = browser
  listenForLinks(phone, AppService, router)
  listenForOutsideLinks(AppService)

  await phone.ready
  await applyManagedConfiguration(phone, browser)
  lockOrientation(phone)
  keepScrollOnInputBlur(phone)
  const begin = (force: boolean) => {
    UserService.updateInfo(force)
    UserService.getUserInfoThen(InitService.initialize)
  }
  // What the app has learnt belongs to the session from before, and perhaps to somebody else.
  on('AuthenticateSuccess', () => void (InitService.reset() || begin(true)))
  begin(false)
}

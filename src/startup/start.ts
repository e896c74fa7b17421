import { createPinia } from 'pinia'
import { createApp, watch } from 'vue'
import { installPhone, type Phone } from '../base/phone'
import { servicesKey, type ServiceRegistry } from '../base/services'
import { isMobileApp, settings } from '../base/settings'
import { safeLocalStorage } from '../base/storage'
import { useAppConstants } from '../data/app/app-constants-store'
import { useApp } from '../data/app/app-store'
import { followPlace } from '../data/place/place'
import { useWhereami } from '../data/place/whereami-store'
import { SearchService } from '../data/search/search-service'
import { useTime } from '../data/time-store'
import { modalizer } from '../kit/modals/modalizer'
import { createRouter } from '../shell/routing/router'
import { followWayBack } from '../shell/routing/way-back'
import AppRoot from './app-root.vue'
import { keepScrollOnInputBlur, lockOrientation } from './device-habits'
import { installHostRequests } from './host-requests'
import { InitService } from './init-service'
import { browserPhone } from './phone/browser-phone'
import { ConnectivityErrorMsg } from './screens/connectivity-error'
import { chooseServer, imposeServer } from './server-address'
import { AppService } from './session/app-service'
import { IdleTimeout } from './session/idle-timeout'
import { UserService } from './session/user-service'
import { followTranslations } from './translations'

/** The start of the app, in the order in which things have to happen. Nothing happens before it is called. */
export async function start(root: string) {
  const phone = await choosePhone()
  const page = createApp(AppRoot).use(createPinia())
  const services = createServices(phone)

  chooseServer(phone)
  followTranslations(phone)
  followPlace()
  followNetwork()
  followRefusals()
  useTime().start()
  void services.router.listenWhenReady()
  followWayBack(phone, services.router)
  page.provide(servicesKey, services)
  page.mount(root)

  if (!phone.isMobileApp) return services.InitService.initialize()

  await phone.ready
  await applyManagedConfiguration(phone)
  useAppConstants().updateAppConstants(settings)
  lockOrientation(phone)
  keepScrollOnInputBlur(phone)
  services.UserService.updateInfo()
  services.UserService.getUserInfoThen(services.InitService.initialize)
}

async function choosePhone(): Promise<Phone> {
  const phone = isMobileApp ? (await import('./phone/fake-phone')).fakePhone() : browserPhone
  installPhone(phone)
  return phone
}

function createServices(phone: Phone): ServiceRegistry {
  useApp().updateIsMobileApp(phone.isMobileApp)
  const router = createRouter({
    isMobileApp: phone.isMobileApp,
    pageMissing: () => modalizer('reloadModal').open(),
  })
  const appService = new AppService(phone, router)
  installHostRequests(phone, appService)
  const idleTimeout = new IdleTimeout({
    isKiosk: () => router.includes('kiosk'),
    expired: () => modalizer('sessionTimeoutModal').open(),
  })
  if (settings.firstPageAfterAuth) idleTimeout.forgetSession()
  phone.onResume(idleTimeout.check)
  const userService = new UserService({ phone, idleTimeout, signIn: () => appService.signIn() })
  const initService = new InitService(phone, userService)
  return {
    router,
    SearchService: new SearchService(router),
    AppService: appService,
    UserService: userService,
    InitService: initService,
    ConnectivityErrorMsg: new ConnectivityErrorMsg(phone, userService, initService),
  }
}

function followNetwork() {
  for (const change of ['online', 'offline']) window.addEventListener(change, () => useApp().updateOnLine())
}

/** Sooner or later the server no longer knows the session. */
function followRefusals() {
  watch(
    () => useWhereami().needAuthorization,
    needed => needed && modalizer('sessionTimeoutModal').open(),
  )
}

const CACHE_CLEARED = 'CacheClearedForAndroid'

/** What a device manager imposes, before anybody signs in. */
async function applyManagedConfiguration(phone: Phone) {
  const configuration = (await phone.managedConfiguration().catch(() => null)) ?? {}
  useApp().customerEdition = Boolean(configuration['emailAddress'] || configuration['email'])
  document.body.classList.add('disable-selection')
  imposeServer(configuration['serverURL'], phone)
  if (phone.device.platform !== 'Android' || safeLocalStorage.get(CACHE_CLEARED)) return
  phone.clearCache().then(() => safeLocalStorage.set(CACHE_CLEARED, true), console.warn)
}

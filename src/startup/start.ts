import { createPinia } from 'pinia'
import { createApp, watch } from 'vue'
import { on } from '../base/events'
import { installPhone, type Phone } from '../base/phone'
import { servicesKey, type ServiceRegistry } from '../base/services'
import { isMobileApp, settings } from '../base/settings'
import { safeLocalStorage } from '../base/storage'
import { useLightSwitch } from '../comfort/lights/light-switch-store'
import { useAppConstants } from '../data/app/app-constants-store'
import { useApp } from '../data/app/app-store'
import { followCalendar } from '../data/calendar-access/follow-calendar'
import { followCards } from '../data/cards/follow-cards'
import { followDesks } from '../data/desks-and-rooms/floor-subscriptions'
import { FavoritesStore } from '../data/favorites/favorites'
import { RecentsStore } from '../data/favorites/recents'
import { LocationDataService } from '../data/buildings/location-data-service'
import { CurrentLocationService } from '../data/place/follow-user/current-location-service'
import { followFloor } from '../data/place/follow-user/follow-floor'
import { LoadingService } from '../data/place/follow-user/loading-service'
import { followPlace } from '../data/place/place'
import { useWhereami } from '../data/place/whereami-store'
import { followCheckIns } from '../data/reservations/check-in-prompts'
import { SearchService } from '../data/search/search-service'
import { StatusAPIPoller } from '../data/status/status-api-poller'
import { websocketService } from '../data/stream/websocket-service'
import { useTime } from '../data/time-store'
import { followWeather } from '../data/weather/follow-weather'
import { modalizer } from '../kit/modals/modalizer'
import { followFirstRun } from '../shell/first-run/first-run'
import { followPrompts } from '../shell/prompts/prompts'
import { followSurvey } from '../shell/survey/survey-prompt'
import { followZoneMode } from '../shell/routing/zone-mode'
import { createRouter, type Router } from '../shell/routing/router'
import { followWayBack } from '../shell/routing/way-back'
import AppRoot from './app-root.vue'
import { keepScrollOnInputBlur, lockOrientation } from './device-habits'
import { installHostRequests } from './host-requests'
import { InitService } from './init-service'
import { browserPhone } from './phone/browser-phone'
import { followLinks } from './session/links/link-router'
import { followOutsideLinks } from './session/links/outside-links'
import { followReports } from './reports/reports'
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
  followFloor()
  followDesks()
  followCheckIns()
  followLights()
  followCalendar()
  followWeather()
  followCards()
  followFirstRun()
  followPrompts()
  followSurvey()
  followNetwork()
  followRefusals()
  followClock()
  // Most people begin there: its code comes while the server is asked what they may see.
  void import('../home/home-page.vue').catch(() => {})
  void services.router.listenWhenReady()
  followWayBack(phone, services.router)
  followZoneMode(services.router, services.CurrentLocationService)
  page.provide(servicesKey, services)
  page.mount(root)

  if (!phone.isMobileApp) return services.InitService.initialize()

  followLinks(phone, services.AppService, services.router)
  followOutsideLinks(services.AppService)
  await phone.ready
  await applyManagedConfiguration(phone, services.AppService)
  useAppConstants().updateAppConstants(settings)
  lockOrientation(phone)
  keepScrollOnInputBlur(phone)
  const begin = (force: boolean) => {
    services.UserService.updateInfo(force)
    services.UserService.getUserInfoThen(services.InitService.initialize)
  }
  // What the app has learnt belongs to the session from before, and perhaps to somebody else.
  on('AuthenticateSuccess', () => void (services.InitService.reset() || begin(true)))
  begin(false)
}

/** A real phone brings its plugins; without them a desktop browser plays one. */
async function findPhone(): Promise<Phone> {
  const { deviceBridge } = globalThis
  return deviceBridge
    ? (await import('./phone/device-phone')).devicePhone(deviceBridge)
    : (await import('./phone/fake-phone')).fakePhone()
}

async function choosePhone(): Promise<Phone> {
  const phone = isMobileApp ? await findPhone() : browserPhone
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
  followReports(phone, router)
  const idleTimeout = new IdleTimeout({
    isKiosk: () => router.includes('kiosk'),
    expired: () => modalizer('sessionTimeoutModal').open(),
  })
  if (settings.firstPageAfterAuth) idleTimeout.forgetSession()
  phone.onResume(idleTimeout.check)
  const userService = new UserService({ phone, idleTimeout, signIn: () => appService.signIn() })
  userService.registerCallbacks(() => appService.recognise())
  const placeServices = createPlaceServices(router)
  const userServices = { ...placeServices, FavoritesStore: new FavoritesStore(), RecentsStore: new RecentsStore() }
  const initService = new InitService(phone, userService, userServices)
  return {
    router,
    SearchService: new SearchService(router),
    AppService: appService,
    UserService: userService,
    InitService: initService,
    WebsocketService: websocketService,
    ...userServices,
    ConnectivityErrorMsg: new ConnectivityErrorMsg(phone, userService, initService, placeServices),
  }
}

function createPlaceServices(router: Router) {
  const statusAPIPoller = new StatusAPIPoller()
  const locationDataService = new LocationDataService()
  const loadingService = new LoadingService(statusAPIPoller)
  return {
    StatusAPIPoller: statusAPIPoller,
    LocationDataService: locationDataService,
    LoadingService: loadingService,
    CurrentLocationService: new CurrentLocationService({
      statusAPIPoller,
      locationDataService,
      loadingService,
      isMapShown: () => router.includes('app.location') || router.includes('app.desks'),
    }),
  }
}

function followClock() {
  const { start, updateTime } = useTime()
  start()
  // A device that slept would go on for up to a minute with the time at which it fell asleep.
  document.addEventListener('visibilitychange', updateTime)
}

function followLights() {
  on('lightSwitch/replace', reply => useLightSwitch().replace(reply))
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
async function applyManagedConfiguration(phone: Phone, appService: AppService) {
  const { emailAddress, email, serverURL } = (await phone.managedConfiguration().catch(() => null)) ?? {}
  const user = emailAddress || email
  useApp().customerEdition = Boolean(user)
  document.body.classList.add('disable-selection')
  const server = imposeServer(serverURL, phone)
  appService.manage(server, typeof user === 'string' ? user : '')
  if (phone.device.platform !== 'Android' || safeLocalStorage.get(CACHE_CLEARED)) return
  phone.clearCache().then(() => safeLocalStorage.set(CACHE_CLEARED, true), console.warn)
}

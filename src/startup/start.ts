import { createPinia } from 'pinia'
import { createApp, watch } from 'vue'
import { captureException } from '../base/error-reports'
import { on } from '../base/events'
import { http } from '../base/http'
import { isKiosk } from '../base/kiosk'
import { listenForPageLeave } from '../base/page-leave'
import { servicesKey } from '../base/services'
import { useLightSwitch } from '../comfort/lights/light-switch-store'
import { useApp } from '../data/app/app-store'
import { followCalendar } from '../data/calendar-access/follow-calendar'
import { followCards } from '../data/cards/follow-cards'
import { followDesks } from '../data/desks-and-rooms/floor-subscriptions'
import { followFloor } from '../data/current/follow-floor'
import { followMapHours } from '../data/current/follow-map-hours'
import { followMapRequests } from '../data/map-requests/follow-map-requests'
import { followPlace } from '../data/place/place'
import { useWhereami } from '../data/place/whereami-store'
import { useTime } from '../data/time-store'
import { followWeather } from '../data/weather/follow-weather'
import { announceDialogHost } from '../kit/modals/open-dialog'
import { listenForSetDeskIntro } from '../map/set-desk-intro/set-desk-intro'
import { followFirstRun } from '../shell/first-run/first-run'
import { listenForPrompts } from '../shell/prompts/prompts'
import { installBackNavigation } from '../shell/routing/back-navigation'
import { preloadPage } from '../shell/routing/preload-page'
import { followZoneMode } from '../shell/routing/zone-mode'
import { followSurvey } from '../shell/survey/survey-prompt'
// Most sessions start on the home page, so it is bundled into the initial chunk.
import '../home/home-page.vue'
import AppRoot from './app-root.vue'
import { createServices } from './create-services'
import { followFirstPage } from './first-page'
import { retryFailedImages, startKioskRecovery } from './kiosk-recovery'
import { choosePhone } from './phone/choose-phone'
import { chooseServer } from './server-address'
import type { AppService } from './session/app-service'
import { followTranslations } from './translations'
import { installWebKitQuirks } from './webkit-quirks'

/** Starts the app. The order of the calls matters. Importing this module starts nothing. */
export async function start(root: string) {
  installWebKitQuirks()
  listenForPageLeave()
  // The overlays display the dialogs. They load after the first screen.
  announceDialogHost()
  const phone = await choosePhone()
  const page = createApp(AppRoot).use(createPinia())
  page.config.errorHandler = reportComponentError
  const services = createServices(phone)

  chooseServer(phone)
  // While the rest starts, the first requests and then the page's code are on their way.
  if (!phone.isMobileApp) services.InitService.initialize()
  preloadPage()
  followTranslations(phone)
  followPlace()
  followFloor()
  followDesks()
  followMapRequests()
  followMapHours()
  followLightSwitch()
  followCalendar()
  followWeather()
  followCards()
  listenForPrompts()
  listenForSetDeskIntro()
  if (isKiosk()) startKioskRecovery(services.ConnectivityErrorMsg)
  else {
    followFirstRun()
    followSurvey()
  }
  followFirstPage(services)
  followNetwork()
  followSessionExpiry(services.AppService)
  followClock()
  void services.router.listenWhenReady()
  installBackNavigation(phone, services.router)
  followZoneMode(services.router, services.CurrentLocationService)
  page.provide(servicesKey, services)
  page.mount(root)

  if (phone.isMobileApp) await (await import('./start-on-phone')).startOnPhone(phone, services)
}

/** Vue catches the errors of components, so they never reach the page's `error` event. */
function reportComponentError(error: unknown) {
  console.error(error)
  captureException(error)
}

function followClock() {
  const { start, updateTime } = useTime()
  start()
  // After device sleep, the time would otherwise be stale for up to a minute.
  document.addEventListener('visibilitychange', updateTime)
}

function followLightSwitch() {
  on('lightSwitch/replace', reply => useLightSwitch().replace(reply))
}

function followNetwork() {
  for (const change of ['online', 'offline']) window.addEventListener(change, () => useApp().updateOnLine())
  window.addEventListener('online', retryFailedImages)
  // Leaving the page cuts off its images, such as the map's tiles, and the browser may restore it without them.
  window.addEventListener('pageshow', ({ persisted }) => persisted && retryFailedImages())
}

/** Opens the session timeout dialog when the server reports that the session has expired. */
function followSessionExpiry(appService: AppService) {
  watch(
    () => useWhereami().needAuthorization,
    needed => needed && appService.showSessionTimeout(`${http.server}/whereami/`),
  )
}

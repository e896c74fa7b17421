import { ref, shallowReactive, watch } from 'vue'
import { trackEvent, type Properties } from '../../base/analytics'
import { emit, on } from '../../base/events'
import type { Phone } from '../../base/phone'
import type { ServiceRegistry } from '../../base/services'
import { t } from '../../base/translator'
import { useApp } from '../../data/app/app-store'
import { useLocationData } from '../../data/buildings/location-data-store'
import { useDirections } from '../../data/directions/directions-store'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useWhereami } from '../../data/place/whereami-store'
import { hideToasts } from '../../kit/toasts/hide-toasts'
import { reloadApp, type InitService } from '../init-service'
import { leavePage } from '../session/app-service'
import type { UserService } from '../session/user-service'
import { texts } from '../texts'
import { texts as screenTexts } from './texts'

declare module '../../base/services' {
  interface ServiceRegistry {
    ConnectivityErrorMsg: ConnectivityErrorMsg
  }
}

const RESPONSE_TIMEOUT = 20000
/** The device is offline, or a request got no response. */
const NO_NETWORK = 'network'
const WHEREAMI = '/whereami/'
const BUILDING = '/location_data/'
/** Only "Try Again" ends this reason. */
const OTHER = 'other'
const TOAST = 'connectivityError'

function reasonOf({ 'Request URL': url, 'Error Code': status, 'Online Status': isOnline }: Properties): string {
  const address = String(url)
  if (address.includes(WHEREAMI)) return WHEREAMI
  if (address.includes(BUILDING)) return address.slice(address.indexOf(BUILDING))
  return isOnline === false || status === 0 ? NO_NETWORK : OTHER
}

const isRouteDisplayed = () => useDirections().path !== undefined

/** State and actions of the full-screen error that is shown while the server is unreachable. */
export class ConnectivityErrorMsg {
  /** The reasons for showing the error: a request's path, `NO_NETWORK` or `OTHER`. */
  readonly #reasons = shallowReactive(new Set<string>())
  readonly #attempts = ref(0)

  constructor(
    private readonly phone: Phone,
    private readonly userService: UserService,
    private readonly initService: InitService,
    private readonly services: Pick<
      ServiceRegistry,
      'StatusAPIPoller' | 'LocationDataService' | 'CurrentLocationService'
    >,
  ) {
    on('AppLoadError', properties => this.#raise(reasonOf(properties), properties))
    on('AuthenticateSuccess', () => [NO_NETWORK, OTHER].forEach(reason => this.#reasons.delete(reason)))
    this.#raiseWhileMissing('/whoami', () => !userService.hasResponse.value)
    this.#raiseWhileMissing('/current_features/', () => useCurrentFeatures().polling && !useCurrentFeatures().known)
    const whereami = useWhereami()
    this.#raiseWhileMissing(WHEREAMI, () => whereami.polling && !whereami.known && !whereami.needAuthorization)
    on('whereami.answered', () => {
      this.#reasons.delete(WHEREAMI)
      // The first requests after an outage can fail although the device is online again.
      if (useApp().onLine && this.#reasons.has(NO_NETWORK)) this.#onNetworkReturn()
    })
    watch(
      () => useApp().onLine,
      onLine => {
        if (onLine) this.#onNetworkReturn()
        else if (!this.showMessage)
          emit('AppLoadError', { 'Error Message': 'Device Network Connectivity is Offline', 'Online Status': false })
      },
      { immediate: true },
    )
    this.#hideOnceBuildingArrives()
    watch(
      () => this.#reasons.size === 0,
      hasEnded => hasEnded && hideToasts([TOAST]),
    )
  }

  /** The error never covers a route, because the user may be on the way to the emergency exit. */
  get showMessage() {
    return this.#reasons.size > 0 && !isRouteDisplayed()
  }

  #raise(reason: string, properties: Properties) {
    this.#reasons.add(reason)
    trackEvent('Error', { 'Error Name': 'App Load Error', ...properties })
    if (isRouteDisplayed())
      emit('toast.showToast', {
        id: TOAST,
        title: t(screenTexts.connectivity.title),
        icon: { name: 'alert' },
        style: 'error',
      })
  }

  /** Hides an error that only the outage has caused, and repeats the requests that failed or never began. */
  #onNetworkReturn() {
    const reasons = this.#reasons
    if (!reasons.size) return
    hideToasts([TOAST])
    if (reasons.has(OTHER)) return void reasons.delete(NO_NETWORK)
    if (reasons.size > 1 || !reasons.has(NO_NETWORK) || !this.#hasStarted()) return this.tryAgain()
    reasons.clear()
    emit('onboarding.restart')
  }

  /** Whether the app knows the user's place and has that building's data. */
  #hasStarted(): boolean {
    const { known, lastBuildingId } = useWhereami()
    const isZoneKnown = this.services.StatusAPIPoller.getLocationInfo().zoneIsValid !== undefined
    const hasBuilding = !lastBuildingId || useLocationData().building !== undefined
    return known && isZoneKnown && hasBuilding && useCurrentFeatures().known
  }

  #hideOnceBuildingArrives() {
    const getReason = () => BUILDING + useLocationData().building?.id
    watch(
      () => useApp().onLine && this.#reasons.has(getReason()),
      hasArrived => {
        if (!hasArrived) return
        this.#reasons.delete(getReason())
        emit('onboarding.restart')
      },
    )
  }

  /** Shows the error if a response is overdue. Otherwise the app would show its loader forever. */
  #raiseWhileMissing(path: string, isMissing: () => boolean) {
    let timer: number | undefined
    watch(
      [isMissing, this.#attempts],
      ([missing]) => {
        clearTimeout(timer)
        if (!missing) return void this.#reasons.delete(path)
        timer = window.setTimeout(
          () => this.#raise(path, { 'Error Message': `No answer to ${path}` }),
          RESPONSE_TIMEOUT,
        )
      },
      { immediate: true },
    )
  }

  tryAgain() {
    if (!useApp().onLine) return
    const failedBuildings = [...this.#reasons]
      .filter(reason => reason.startsWith(BUILDING))
      .map(reason => reason.slice(BUILDING.length))
    this.#reasons.clear()
    this.#attempts.value++
    emit('onboarding.restart')
    this.userService.updateInfo(true)
    this.userService.getUserInfoThen(this.initService.initialize)
    void this.services.StatusAPIPoller.checkStatus()
    void this.services.LocationDataService.tryRefreshAll()
    // The user waits for these, so unlike the refresh they have no timeout.
    for (const id of failedBuildings) void this.services.CurrentLocationService.setBuilding(id)
  }

  async forceLogout() {
    if (!(await this.phone.confirm(t(texts.logOut)))) return
    try {
      localStorage.clear()
      sessionStorage.clear()
    } catch {
      // Storage is unavailable, so it holds no session data to clear.
    }
    if (!this.phone.isMobileApp) return leavePage()
    await this.phone.clearCookies().catch(console.warn)
    reloadApp()
  }
}

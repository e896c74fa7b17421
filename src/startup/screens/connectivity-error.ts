import { ref, shallowReactive, watch } from 'vue'
import { trackEvent, type Properties } from '../../base/analytics'
import { emit, on } from '../../base/events'
import { unlessLeaving } from '../../base/page-leave'
import type { Phone } from '../../base/phone'
import type { ServiceRegistry } from '../../base/services'
import { t } from '../../base/translator'
import { useApp } from '../../data/app/app-store'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useWhereami } from '../../data/place/whereami-store'
import { reloadApp, type InitService } from '../init-service'
import { leavePage } from '../session/app-service'
import type { UserService } from '../session/user-service'
import { texts } from '../texts'

declare module '../../base/services' {
  interface ServiceRegistry {
    ConnectivityErrorMsg: ConnectivityErrorMsg
  }
}

const RESPONSE_TIMEOUT = 20000
/** The app repeats these requests by itself, so a later success ends their error. Other failures need "Try Again". */
const RETRIED_PATHS = ['/whereami/', '/location_data/']

const reasonOf = (error: Properties) =>
  RETRIED_PATHS.find(path => String(error['Request URL']).includes(path)) ?? 'failure'

/** State and actions of the full-screen error that is shown while the server is unreachable. */
export class ConnectivityErrorMsg {
  /** The reasons for showing the error. A late response removes only its own reason. */
  readonly #reasons = shallowReactive(new Set<string>())
  readonly #attempts = ref(0)

  constructor(
    private readonly phone: Phone,
    private readonly userService: UserService,
    private readonly initService: InitService,
    private readonly services: Pick<ServiceRegistry, 'StatusAPIPoller' | 'LocationDataService'>,
  ) {
    on('AppLoadError', properties => unlessLeaving(() => this.#raise(reasonOf(properties), properties)))
    on('whereami.answered', () => this.#reasons.delete('/whereami/'))
    on('LocationDataService.dataUpdated', () => this.#reasons.delete('/location_data/'))
    on('AuthenticateSuccess', () => this.#reasons.delete('failure'))
    this.#raiseWhileMissing('/whoami', () => !userService.hasResponse.value)
    this.#raiseWhileMissing('/current_features/', () => useCurrentFeatures().polling && !useCurrentFeatures().known)
    const whereami = useWhereami()
    this.#raiseWhileMissing('/whereami/', () => whereami.polling && !whereami.known && !whereami.needAuthorization)
    watch(
      () => useApp().onLine,
      onLine => {
        if (onLine || this.showMessage) return
        emit('AppLoadError', { 'Error Message': 'Device Network Connectivity is Offline', 'Online Status': false })
      },
      { immediate: true },
    )
  }

  get showMessage() {
    return this.#reasons.size > 0
  }

  #raise(reason: string, properties: Properties) {
    this.#reasons.add(reason)
    trackEvent('Error', { 'Error Name': 'App Load Error', ...properties })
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
    this.#reasons.clear()
    this.#attempts.value++
    emit('onboarding.restart')
    this.userService.updateInfo(true)
    this.userService.getUserInfoThen(this.initService.initialize)
    void this.services.StatusAPIPoller.checkStatus()
    void this.services.LocationDataService.tryRefreshAll()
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

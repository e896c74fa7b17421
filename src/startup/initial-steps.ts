import { emit } from '../base/events'
import { HttpError, http } from '../base/http'
import { isKiosk } from '../base/kiosk'
import { repeatIfCutOff } from '../base/page-leave'
import type { Phone } from '../base/phone'
import type { ServiceRegistry } from '../base/services'
import { once } from '../base/utils/function-utils'
import { useDesks } from '../data/desks-and-rooms/desks-store'
import { useCurrentFeatures } from '../data/features/current-features-store'
import { useWhereami } from '../data/place/whereami-store'
import { useRooms } from '../data/desks-and-rooms/rooms-store'
import { useUserInfo } from '../data/user/user-info-store'
import { modalizer } from '../kit/modals/modalizer'
import { introduceFeatures } from '../shell/feature-intro/feature-intro'
import { copyToken } from './host-requests'
import { checkOsVersion } from './os-version-check'
import type { UserService } from './session/user-service'

/** The services that have work to do once somebody is signed in. */
export type UserServices = Pick<
  ServiceRegistry,
  'StatusAPIPoller' | 'LocationDataService' | 'CurrentLocationService' | 'FavoritesStore' | 'RecentsStore'
>

interface Dependencies {
  phone: Phone
  services: UserServices
  /** A step clears `initialized` when the start has failed, so that the next start runs every step again. */
  initService: { initialized: boolean }
  userService: UserService
}
type Step = (deps: Dependencies) => void

/**
 * The startup steps that run after sign-in, in order. Steps must be idempotent, since they run again after a failed
 * start.
 */
export const initialSteps: Record<'now' | 'nextTurn' | 'userKnown', Step[]> = {
  /** The features come after the user and the place: rendering the page with them would delay the building's request. */
  now: [fetchUser, pollPlace, pollFeatures, loadStream],
  /** Deferred because a web view limits concurrent requests, and those of `now` should go first. */
  nextTurn: [findUser, startPositioningOnSupportedOs],
  userKnown: [openStream, copyTokenOnPhone, showHints],
}

function pollFeatures() {
  useCurrentFeatures().startPolling()
}

/** The phone build has already fetched the user before these steps run. */
function fetchUser({ phone, userService }: Dependencies) {
  if (!phone.isMobileApp) userService.updateInfo()
}

function pollPlace({ initService }: Dependencies) {
  const firstResponse = useWhereami().startPolling()
  firstResponse.catch((error: unknown) => {
    // On a network error polling continues and `ConnectivityErrorMsg` takes over. A 403 has its own dialog.
    if (!(error instanceof HttpError) || !error.status || error.status === 403) return
    initService.initialized = false
    emit('AppLoadError', {
      'Error Message': error.message,
      'Error Code': error.status,
      'Request URL': `${http.server}/whereami/`,
    })
  })
}

function findUser({ services }: Dependencies) {
  void services.StatusAPIPoller.checkStatus()
  services.LocationDataService.startPolling()
  services.CurrentLocationService.startPolling()
}

const startPositioning = once(async () => {
  const { IndoorPosition } = await import('../data/position/indoor-position')
  await new IndoorPosition().initialize()
})

function startPositioningOnSupportedOs({ phone }: Dependencies) {
  if (!phone.isMobileApp) return
  void checkOsVersion(phone).then(version => (version ? emit('OsVersionCheckError', { version }) : startPositioning()))
}

const importStream = () => repeatIfCutOff(() => import('./start-stream'))

/** The stream opens as soon as the user is known, so its code loads before the page's. */
function loadStream() {
  importStream().catch(() => {})
}

function openStream({ services }: Dependencies) {
  const desks = useDesks()
  // Already set up by an earlier run of this step.
  if (desks.enabled !== null) return
  const enabled = !useUserInfo().disableWebsockets
  desks.enabled = useRooms().enabled = enabled
  if (!enabled) return
  importStream().then(
    ({ startStream }) => startStream(services),
    () => modalizer('reloadModal').open(),
  )
}

let hinted = false
function showHints({ services, userService }: Dependencies) {
  if (hinted || isKiosk()) return
  hinted = true
  const { first_authenticated: firstSignIn } = userService.getUserInfo()
  void introduceFeatures(firstSignIn, services.StatusAPIPoller.getLocationInfoPromise())
}

function copyTokenOnPhone({ phone }: Dependencies) {
  if (phone.isMobileApp) void copyToken(phone)
}

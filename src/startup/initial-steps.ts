import { emit } from '../base/events'
import { HttpError, http } from '../base/http'
import type { Phone } from '../base/phone'
import type { ServiceRegistry } from '../base/services'
import { tabStorage } from '../base/storage'
import { useDesks } from '../data/desks-and-rooms/desks-store'
import { useCurrentFeatures } from '../data/features/current-features-store'
import { useWhereami } from '../data/place/whereami-store'
import { useUserCheckInSubscription } from '../data/reservations/user-check-in-store'
import { useUserReservationsSubscription } from '../data/reservations/user-reservations-store'
import { useRooms } from '../data/desks-and-rooms/rooms-store'
import { websocketService } from '../data/stream/websocket-service'
import { useUserInfo } from '../data/user/user-info-store'
import { introduceFeatures } from '../shell/feature-intro/feature-intro'
import { TOKEN } from './host-requests'
import type { InitService } from './init-service'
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
  initService: InitService
  userService: UserService
}
type Step = (deps: Dependencies) => void

/**
 * What begins once somebody is signed in, in this order. A step that is run again, after a failed start, must not do
 * its work twice.
 */
export const initialSteps: Record<'now' | 'nextTurn' | 'userKnown', Step[]> = {
  now: [pollFeatures, fetchUser, pollPlace],
  /** A web view sends few requests at a time; these let the first ones go ahead. */
  nextTurn: [findUser, refuseOldPhones],
  userKnown: [openStream, copyToken, showHints],
}

function pollFeatures() {
  useCurrentFeatures().startPolling()
}

/** On the phone the user is known before anything begins. */
function fetchUser({ phone, userService }: Dependencies) {
  if (!phone.isMobileApp) userService.updateInfo()
}

function pollPlace({ initService }: Dependencies) {
  const firstAnswer = useWhereami().startPolling()
  firstAnswer.catch((error: unknown) => {
    // Without any answer the poll goes on, and a silent server is noticed elsewhere; a refusal has its own dialog.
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

function refuseOldPhones({ phone }: Dependencies) {
  if (!phone.isMobileApp) return
  void checkOsVersion(phone).then(version => version && emit('OsVersionCheckError', { version }))
}

function openStream({ services }: Dependencies) {
  const desks = useDesks()
  // A second start finds it open.
  if (desks.enabled !== null) return
  const enabled = !useUserInfo().disableWebsockets
  desks.enabled = useRooms().enabled = enabled
  if (!enabled) return
  websocketService.setTimeoutDuration(useUserInfo().locationDataTimeout)
  websocketService.initialize()
  services.RecentsStore.initialize()
  services.FavoritesStore.initialize()
  useUserReservationsSubscription().subscribe()
  useUserCheckInSubscription().subscribe()
}

let hinted = false
function showHints({ services, userService }: Dependencies) {
  if (hinted) return
  hinted = true
  const { first_authenticated: firstSignIn } = userService.getUserInfo()
  void introduceFeatures(firstSignIn, services.StatusAPIPoller.getLocationInfoPromise())
}

function copyToken({ phone }: Dependencies) {
  if (!phone.isMobileApp) return
  phone.cookie(http.server, TOKEN).then(token => tabStorage.set(TOKEN, token), console.warn)
}

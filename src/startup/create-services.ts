/*
 * Builds the object graph of the app in dependency order and returns it as one registry. The
 * router comes first because most of the other services take it, directly or through the place
 * services. Session services are connected by callbacks rather than by references to each other.
 * The place services are created once and handed to start-up, to the connectivity error screen and
 * to the registry, so all of them work on the same instances.
 */
import { isKiosk } from '../base/kiosk'
import type { Phone } from '../base/phone'
import type { ServiceRegistry } from '../base/services'
import { settings } from '../base/settings'
import { LocationDataService } from '../data/buildings/location-data-service'
import { FavoritesStore } from '../data/favorites/favorites'
import { RecentsStore } from '../data/favorites/recents'
import { CurrentLocationService } from '../data/current/current-location-service'
import { LoadingService } from '../data/current/loading-service'
import { SearchService } from '../data/search/search-service'
import { StatusAPIPoller } from '../data/status/status-api-poller'
import { useSearch } from '../data/search/search-store'
import { modalizer } from '../kit/modals/modalizer'
import { createRouter, type Router } from '../shell/routing/router'
import { installHostRequests } from './host-requests'
import { InitService } from './init-service'
import { installReports } from './reports/reports'
import { ConnectivityErrorMsg } from './screens/connectivity-error'
import { AppService } from './session/app-service'
import { IdleTimeout } from './session/idle-timeout'
import { UserService } from './session/user-service'

/** Creates the services that components get through `useService`, and wires them together. */
export function createServices(phone: Phone): ServiceRegistry {
  const router = createRouter({
    isMobileApp: phone.isMobileApp,
    // Looks the modal up only when a page fails to load, not while the services are being created.
    onPageLoadError: () => modalizer('reloadModal').open(),
  })
  const appService = new AppService(phone, router)
  installHostRequests(phone, appService)
  installReports(phone, router)
  const idleTimeout = new IdleTimeout({
    isKiosk,
    expired() {
      // Clears the selected coworker before the modal opens, so the selection does not outlast the
      // session.
      useSearch().clearSelectedCoworkerID()
      modalizer('sessionTimeoutModal').open()
    },
  })
  if (settings.firstPageAfterAuth) idleTimeout.beginSession()
  phone.onResume(idleTimeout.check)
  const userService = new UserService({ phone, idleTimeout, signIn: () => appService.signIn() })
  // Registered after both services exist, since each side needs the other: `UserService` signs in
  // through `AppService`, and confirms the session through it.
  userService.registerCallbacks(() => appService.confirmSession())
  const placeServices = createPlaceServices(router)
  // `InitService` receives this same object, whose entries are also spread into the registry
  // below.
  const userServices = { ...placeServices, FavoritesStore: new FavoritesStore(), RecentsStore: new RecentsStore() }
  const initService = new InitService(phone, userService, userServices)
  return {
    router,
    SearchService: new SearchService(router),
    AppService: appService,
    UserService: userService,
    InitService: initService,
    ...userServices,
    ConnectivityErrorMsg: new ConnectivityErrorMsg(phone, userService, initService, placeServices),
  }
}

function createPlaceServices(router: Router) {
  // One poller serves both the loading service and the current location service.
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
      // A function, so that each call reflects the route at that moment. The desks page counts as
      // showing the map too.
      isMapShown: () => router.includes('app.location') || router.includes('app.desks'),
    }),
  }
}

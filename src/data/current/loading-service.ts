import { ref } from 'vue'
import type { ScreenName } from '../../base/screens'
import type { StatusAPIPoller } from '../status/status-api-poller'

declare module '../../base/services' {
  interface ServiceRegistry {
    LoadingService: LoadingService
  }
}

/** Screens whose content depends on the user's zone. */
const screensOfZone: readonly ScreenName[] = [
  'app.location',
  'app.temperature',
  'app.lighting',
  'app.workRequest',
  'app.rooms',
]

/** Reports whether the user's location is still loading. */
export class LoadingService {
  readonly #initialLoadPending = ref(true)
  /** True while a zone change request is in flight. */
  readonly locationChangeResponsePending = ref(false)

  constructor(statusAPIPoller: StatusAPIPoller) {
    void statusAPIPoller.getLocationInfoPromise().then(() => (this.#initialLoadPending.value = false))
  }

  isLocationLoading = () => this.#initialLoadPending.value || this.locationChangeResponsePending.value
  isStateLoadingData = (screen: ScreenName) => screensOfZone.includes(screen) && this.isLocationLoading()
}

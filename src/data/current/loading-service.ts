import { ref } from 'vue'
import type { ScreenName } from '../../base/screens'
import type { StatusAPIPoller } from '../status/status-api-poller'

declare module '../../base/services' {
  interface ServiceRegistry {
    LoadingService: LoadingService
  }
}

/** They show what goes with the user's zone. */
const screensOfZone: readonly ScreenName[] = [
  'app.location',
  'app.temperature',
  'app.lighting',
  'app.workRequest',
  'app.rooms',
]

/** Tells whether it is still open where the user is. */
export class LoadingService {
  readonly #initialLoadPending = ref(true)
  /** The user chose another zone, and the server has not answered yet. */
  readonly locationChangeResponsePending = ref(false)

  constructor(statusAPIPoller: StatusAPIPoller) {
    void statusAPIPoller.getLocationInfoPromise().then(() => (this.#initialLoadPending.value = false))
  }

  isLocationLoading = () => this.#initialLoadPending.value || this.locationChangeResponsePending.value
  isStateLoadingData = (screen: ScreenName) => screensOfZone.includes(screen) && this.isLocationLoading()
}

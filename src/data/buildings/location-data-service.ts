import { watch } from 'vue'
import { emit, on } from '../../base/events'
import { http, statusOf } from '../../base/http'
import { Poller } from '../../base/poller'
import { dataWhenAvailable } from '../../base/promises'
import type { Id } from '../../base/records/common'
import { RequestStatus } from '../../base/request-status'
import { isSameId } from '../../base/utils/id-utils'
import { useWhereami } from '../place/whereami-store'
import { getPreferences } from '../user/preferences'
import { useUserInfo } from '../user/user-info-store'
import { fetchBuildingById, isLoadingBuilding, refreshBuilding, repeatLostRequest } from './load-location-data'
import { useLocationData } from './location-data-store'
import { trackHttpError } from '../app/transform-http-error'

declare module '../../base/events' {
  interface Events {
    'LocationDataService.dataUpdated': undefined
  }
}
declare module '../../base/services' {
  interface ServiceRegistry {
    LocationDataService: LocationDataService
  }
}

const REFRESH_PERIOD = 6 * 60 * 60 * 1000

const userKnown = dataWhenAvailable(() => useUserInfo().status === RequestStatus.RESPONDED)
const placeKnown = dataWhenAvailable(() => useWhereami().status === RequestStatus.RESPONDED)

/** Periodically refreshes the data of the user's building and the user's preferences. */
export class LocationDataService {
  #refreshing = false
  /** The user's last building whose data have loaded, by any request. Another building may be displayed since. */
  #loadedBuildingId: Id = ''
  #resolveFirstLoad = () => {}
  readonly #firstLoad = new Promise<void>(resolve => (this.#resolveFirstLoad = resolve))
  readonly #poller = new Poller(
    () => this.tryRefreshAll(),
    () => REFRESH_PERIOD,
  )

  constructor() {
    on('LocationInfo.otherModeZonesChanged', () => void this.tryRefreshAll())
    watch(
      () => [useLocationData().building?.id, useWhereami().lastBuildingId] as const,
      ([loaded, own]) => {
        if (isSameId(loaded, own)) this.#loadedBuildingId = own
      },
      { flush: 'sync' },
    )
    on('whereami.answered', repeatLostRequest)
    on('whereami.answered', ({ lastBuildingId }) => {
      if (!lastBuildingId || lastBuildingId === this.#loadedBuildingId) return
      void (useLocationData().building ? this.#followMove(lastBuildingId) : this.tryRefreshAll())
    })
  }

  startPolling() {
    void this.#poller.restart()
  }

  /** Resolves once the first load has succeeded or failed. */
  fetchAll(): Promise<void> {
    return this.#firstLoad
  }

  /**
   * Waits until the user and their location are known, then refreshes, and again if the user moved meanwhile. Skipped if
   * already running. Never rejects.
   */
  async tryRefreshAll(): Promise<void> {
    if (this.#refreshing) return
    this.#refreshing = true
    await userKnown()
    getPreferences().catch(() => {})
    await placeKnown()
    const { lastBuildingId } = useWhereami()
    try {
      if (lastBuildingId) await refreshBuilding(lastBuildingId)
      emit('LocationDataService.dataUpdated')
    } catch (error) {
      trackHttpError('Location Fetch Error', error)
      if (!useLocationData().building && !isLoadingBuilding(lastBuildingId))
        reportMissingBuilding(error, lastBuildingId)
    }
    this.#refreshing = false
    this.#resolveFirstLoad()
    const newest = useWhereami().lastBuildingId
    if (newest !== lastBuildingId && newest !== useLocationData().building?.id) await this.tryRefreshAll()
  }

  /**
   * Loads the building that the user has moved to, perhaps on another device. Unlike a refresh, it has no timeout: each
   * poll repeats the request, and only another move ends it.
   */
  async #followMove(id: Id) {
    const hasMovedOn = dataWhenAvailable(() => useWhereami().lastBuildingId !== id)
    const cancelled = hasMovedOn().then(() => undefined)
    try {
      if (await fetchBuildingById(id, cancelled)) emit('LocationDataService.dataUpdated')
    } catch (error) {
      trackHttpError('Location Fetch Error', error)
    }
  }
}

/** Emits `AppLoadError`, because the app cannot display a building without its data. */
export function reportMissingBuilding(error: unknown, buildingId: Id) {
  console.error(error)
  emit('AppLoadError', {
    'Error Message': 'HTTP error response to initial Location Data request',
    'Error Code': statusOf(error),
    'Request URL': `${http.server}/location_data/${buildingId}`,
  })
}

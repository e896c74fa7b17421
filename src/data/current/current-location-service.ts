import { ref } from 'vue'
import { captureException } from '../../base/error-reports'
import { on } from '../../base/events'
import { statusOf } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import type { StatusReply } from '../../base/records/comfort'
import type { Id } from '../../base/records/common'
import { isSameId } from '../../base/utils/id-utils'
import { deepEqual } from '../../base/utils/object-utils'
import { useCurrentFeatures } from '../features/current-features-store'
import { fetchBuildingById, fetchBuildingOnCampus, keepBuilding } from '../buildings/load-location-data'
import type { Floor, LocationDataBuilding } from '../buildings/location-data'
import { reportMissingBuilding, type LocationDataService } from '../buildings/location-data-service'
import { useLocationData } from '../buildings/location-data-store'
import { trackHttpError, transformHttpError } from '../app/transform-http-error'
import type { KnownLocation } from '../status/location-info'
import type { StatusAPIPoller } from '../status/status-api-poller'
import { useCurrentFloor, useCurrentLocation } from '../location/current-location-store'
import { CurrentBuilding } from './current-building'
import { findUser, getUserBuildingId } from './find-user'
import { createFloorTemperatures } from './floor-temperatures'
import { LocationChangeError, runRequestedLocationChanges, type LocationChange } from './location-change'
import type { LoadingService } from './loading-service'
import { createMapNotifier } from './map-notifier'
import { useCurrentBuilding } from '../place/current-building-store'
import { useWhereami } from '../place/whereami-store'
import { postZone } from './zone-api'

declare module '../../base/services' {
  interface ServiceRegistry {
    CurrentLocationService: CurrentLocationService
  }
}

interface Dependencies {
  statusAPIPoller: StatusAPIPoller
  locationDataService: LocationDataService
  loadingService: LoadingService
  /** Whether a floor map is currently displayed. */
  isMapShown: () => boolean
}

/** Tracks the user's location, and lets the user browse other floors and buildings without changing it. */
export class CurrentLocationService {
  readonly #beginChange = createRequestGuard()
  readonly #temperatures = createFloorTemperatures()
  readonly #notifyMap = createMapNotifier()
  #buildingShown: Promise<unknown> = Promise.resolve()
  /** The place that the user has chosen last. Without an id, it is a zone. */
  #choice: { buildingId?: Id } = {}
  readonly #pendingMoves = ref(0)

  constructor(private readonly deps: Dependencies) {
    on('LocationInfo.userMoved', ({ to }) => {
      if (to.zoneIsValid) this.#buildingShown = this.#follow(to)
    })
    on('LocationInfo.updated', info => {
      if (info.zoneIsValid) return
      this.#loseZone()
      // The zone may have been deleted from the building's data.
      void deps.locationDataService.tryRefreshAll()
    })
    on('statusAPIPoller.clearLocation', () => this.#loseZone())
    on('LocationDataService.dataUpdated', () => this.#refreshLocation())
    runRequestedLocationChanges((...change) => this.changeLocation(...change))
  }

  /** Starts polling the temperatures of the displayed floor. */
  startPolling = () => this.#temperatures.startPolling()
  /** °F by zone id. */
  getTemperatures = () => this.#temperatures.temperatures.value

  /**
   * Moves the user to a building and displays it, on the given floor or else its default floor. Resolves to whether the
   * building is displayed and its settings (time zone, booking hours) are loaded; never true if the user has chosen
   * another place meanwhile. Rejects if the server refuses the move. The user's old zone is forgotten only when the
   * caller then emits "statusAPIPoller.clearLocation".
   */
  readonly changeBuilding = async (id: Id, floorId?: Id): Promise<boolean> => {
    const choice = (this.#choice = { buildingId: id })
    const isNewest = () => choice === this.#choice
    await this.#moveTo(id).catch(error => {
      if (isNewest()) throw error
    })
    const settings = useCurrentBuilding()
    if (!isNewest()) {
      await settings.awaitFetch()
      return false
    }
    const shown = (this.#buildingShown = this.#showBuilding(id, floorId))
    await settings.awaitFetch()
    if (isNewest() && !settings.loaded) await settings.fetch(id)
    return (await shown) && isNewest() && settings.loaded
  }

  /** While the user changes to another building, their location is still that in the old one. */
  get isChangingBuilding(): boolean {
    const { building } = useCurrentLocation().persistedLocation
    return this.#pendingMoves.value > 0 || !isSameId(building?.id, this.#getUserBuildingId())
  }

  async #moveTo(buildingId: Id) {
    this.#pendingMoves.value++
    try {
      await CurrentBuilding.set(buildingId)
    } finally {
      this.#pendingMoves.value--
    }
    // The server may have handled this request after that of a later choice, which is then repeated.
    const chosenId = this.#choice.buildingId
    if (chosenId && chosenId !== buildingId && !this.#pendingMoves.value) await this.#moveTo(chosenId)
  }

  /** Displays another building without moving the user, starting with its default floor. Never rejects. */
  async setBuilding(id: Id): Promise<void> {
    await (this.#buildingShown = this.#showBuilding(id))
  }

  /**
   * Displays a floor of any building, without passing through that building's default floor. Resolves to undefined if
   * the floor is unknown or another building has been requested meanwhile. Never rejects, and leaves it to the caller
   * to report a building that failed to load.
   */
  async showFloor(buildingId: Id, floorId: Id): Promise<Floor | undefined> {
    const shown = (this.#buildingShown = this.#showBuilding(buildingId, floorId, fetchBuildingOnCampus))
    return (await shown) ? useCurrentFloor().data : undefined
  }

  /** Stops browsing, and loads the data of the user's own building if another building is displayed. */
  async showOwnLocation(): Promise<void> {
    useCurrentLocation().resetPersistedLocation()
    const id = this.#getUserBuildingId()
    if (id) await this.setBuilding(id)
  }

  awaitSetBuilding = (): Promise<unknown> => this.#buildingShown

  /**
   * Displays another floor of the displayed building. If `permanent`, it also becomes the user's own floor. An unknown
   * floor name changes nothing.
   */
  async setFloor(name: string, permanent = false): Promise<Floor | undefined> {
    const buildingShown = this.#buildingShown
    await this.deps.locationDataService.fetchAll()
    await buildingShown
    const { places, shown, update } = useCurrentLocation()
    const floor = shown.building?.floorHash[name]
    if (!floor || buildingShown !== this.#buildingShown) return useCurrentFloor().data
    const place = { building: shown.building, floor }
    if (floor.id === places.real?.floor?.id) update({ browsed: null })
    else update(permanent ? { real: place, browsed: null } : { browsed: place })
    return floor
  }

  /** Moves the user to another zone. If the coordinates or the zone name are missing, uses a point near its centre. */
  async changeLocation(...[building, , zoneId, zoneName, coordinates, method]: LocationChange): Promise<StatusReply> {
    const { loadingService, locationDataService, statusAPIPoller } = this.deps
    const isNewest = this.#beginChange()
    this.#choice = {}
    loadingService.locationChangeResponsePending.value = true
    try {
      await locationDataService.fetchAll()
      const { reply, coords } = await postZone(building, zoneId, zoneName ? coordinates : undefined)
      useWhereami()
        .startPolling()
        .catch(() => {})
      await useCurrentFeatures().refetch()
      if (isNewest()) {
        // A change to the very spot where the user is does not count as a move, but must also end browsing.
        if (deepEqual(coords, useCurrentLocation().persistedLocation.coordinates)) void this.showOwnLocation()
        statusAPIPoller.processStatusResponse(reply)
      }
      this.#notifyMap({ method, coords, floorId: reply.location?.floor_id ?? null })
      return reply
    } catch (error) {
      void useCurrentFeatures().fetch()
      trackHttpError('Location Change Error', error)
      throw new LocationChangeError(transformHttpError(error), statusOf(error))
    } finally {
      if (isNewest()) loadingService.locationChangeResponsePending.value = false
    }
  }

  /** Resolves to whether the building, and the floor if one is given, is displayed. */
  async #showBuilding(id: Id, floorId?: Id, fetch = fetchBuildingById): Promise<boolean> {
    const building = await this.#load(id, { reportsFailure: floorId === undefined, fetch })
    // An id from a URL is a string, while some servers send numbers.
    const floor = building?.floors.find(each => isSameId(each.id, floorId))
    const { shown, update } = useCurrentLocation()
    // Without a floor, a request for the displayed building keeps the displayed floor.
    if (building && (floor || building.id !== shown.building?.id)) {
      const real = this.#findUser()
      const isOwn = floor ? real?.floor?.id === floor.id : real?.building?.id === building.id
      update({ real, browsed: isOwn ? null : { building, floor } })
    }
    return building !== undefined && (floorId === undefined || floor !== undefined)
  }

  /** Resolves to undefined if the request fails or another building has been requested meanwhile. */
  async #load(
    id: Id,
    { reportsFailure = true, fetch = fetchBuildingById } = {},
  ): Promise<LocationDataBuilding | undefined> {
    await this.deps.locationDataService.fetchAll()
    try {
      return keepBuilding(id) ?? (await fetch(id))
    } catch (error) {
      captureException(error)
      if (reportsFailure) reportMissingBuilding(error, id)
      // Without a network, a route across the campus can still be followed with the data that it was planned with.
      else if (!statusOf(error)) return useLocationData().findBuilding(id)
    }
  }

  async #follow({ building: { id } }: KnownLocation) {
    // Updates synchronously when the building is already loaded, because the emitter reads the location right away.
    if (keepBuilding(id) ?? (await this.#load(id)))
      useCurrentLocation().update({ real: this.#findUser(), browsed: null })
  }

  /** The user's zone is no longer valid. A map of the user's building stays on its current floor. */
  #loseZone() {
    const { places, shown, update } = useCurrentLocation()
    const { building, floor } = shown
    const isOnMap = this.deps.isMapShown() && building?.id === this.#getUserBuildingId()
    const displayed = floor && isOnMap ? { building, floor } : null
    update({ real: this.#findUser(), browsed: places.browsed ?? displayed })
  }

  /** Re-resolves the user's and the browsed location against fresh building data, keeping the same view. */
  #refreshLocation() {
    const { places, update } = useCurrentLocation()
    const { browsed } = places
    const building = useLocationData().findBuilding(browsed?.building?.id ?? '') ?? browsed?.building
    const floor = building?.floorHash[browsed?.floor?.name ?? '']
    update({ real: this.#findUser(), browsed: browsed && { building, floor } })
  }

  #getUserBuildingId = () => getUserBuildingId(this.deps.statusAPIPoller.getLocationInfo())
  /** Falls back to the previous location while the new one is unknown. */
  #findUser = () => findUser(this.deps.statusAPIPoller.getLocationInfo()) ?? useCurrentLocation().places.real
}

import { captureException } from '../../base/error-reports'
import { emit, on, type Events } from '../../base/events'
import { statusOf } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import type { StatusReply } from '../../base/records/comfort'
import type { Id, XY } from '../../base/records/common'
import { t } from '../../base/translator'
import { isSameId } from '../../base/utils/id-utils'
import { deepEqual } from '../../base/utils/object-utils'
import { useCurrentFeatures } from '../features/current-features-store'
import { fetchBuildingById, keepBuilding } from '../buildings/load-location-data'
import type { Floor, LocationDataBuilding } from '../buildings/location-data'
import { reportMissingBuilding, type LocationDataService } from '../buildings/location-data-service'
import { useLocationData } from '../buildings/location-data-store'
import { trackHttpError, transformHttpError } from '../app/transform-http-error'
import { nearCenterOnPolygon } from '../buildings/zone-shape'
import type { KnownLocation } from '../status/location-info'
import type { StatusAPIPoller } from '../status/status-api-poller'
import { useCurrentFloor, useCurrentLocation } from '../location/current-location-store'
import { findUser } from './find-user'
import { createFloorTemperatures } from './floor-temperatures'
import type { LoadingService } from './loading-service'
import { useWhereami } from '../place/whereami-store'
import { fetchZoneShape, postZone } from './zone-api'

type ChangeOfLocation = [
  buildingShortname: string,
  floorName: string,
  zoneID: Id,
  zoneName: string | undefined,
  coordinates: XY | undefined,
  method: string,
]

declare module '../../base/events' {
  interface Events {
    /** Requests a location change. Shows the loading bar meanwhile, and a toast if it fails. */
    'Location.changeLocation': ChangeOfLocation
    /** Emitted after a location change, deferred until a map is ready. */
    'Location.changeLocationSuccess': { method: string; coords: XY; floorId: Id | null }
    'LoaderBar.start': undefined
    'LoaderBar.success': undefined
    'auraloMapCanvas.mapReady': undefined
    'auraloMapCanvas.mapRemoved': undefined
  }
}
declare module '../../base/services' {
  interface ServiceRegistry {
    CurrentLocationService: CurrentLocationService
  }
}

/** The message is user-facing and not yet translated. */
export class LocationChangeError extends Error {
  constructor(
    message: string,
    readonly status: number,
  ) {
    super(message)
  }
}

const showMoveError = ({ message }: Error) =>
  emit('toast.showToast', {
    id: 'locationChangeFailed',
    description: t(message),
    icon: { name: 'alert' },
    style: 'error',
  })

/** An id from a URL is a string, while some servers send numbers. */
const hasId = (floor: Floor, id: Id | undefined) => isSameId(floor.id, id)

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
  #isMapReady = false
  /** The last location change, held until a map is ready to receive it. */
  #pendingMapEvent: Events['Location.changeLocationSuccess'] | undefined
  #buildingShown: Promise<void> = Promise.resolve()

  constructor(private readonly deps: Dependencies) {
    on('LocationInfo.userMoved', ({ to }) => {
      if (to.zoneIsValid) this.#buildingShown = this.#follow(to)
    })
    on('LocationInfo.updated', info => info.zoneIsValid || this.#loseZone())
    on('statusAPIPoller.clearLocation', () => void this.#leaveZone())
    on('LocationDataService.dataUpdated', () => this.#refreshLocation())
    on('auraloMapCanvas.mapReady', () => {
      this.#isMapReady = true
      this.#notifyMap()
    })
    on('auraloMapCanvas.mapRemoved', () => (this.#isMapReady = false))
    on('Location.changeLocation', change => {
      emit('LoaderBar.start')
      void this.changeLocation(...change)
        .catch(showMoveError)
        .finally(() => emit('LoaderBar.success'))
    })
  }

  /** Starts polling the temperatures of the displayed floor. */
  startPolling = () => this.#temperatures.startPolling()
  /** °F by zone id. */
  getTemperatures = () => this.#temperatures.temperatures.value

  /** Displays another building, starting with its default floor. Never rejects. */
  setBuilding(id: Id): Promise<void> {
    return (this.#buildingShown = this.#showBuilding(id))
  }

  /**
   * Displays a floor of any building, without passing through that building's default floor. Resolves to undefined if
   * the floor is unknown or another building has been requested meanwhile. Never rejects, and leaves it to the caller
   * to report a building that failed to load.
   */
  async showFloor(buildingId: Id, floorId: Id): Promise<Floor | undefined> {
    await (this.#buildingShown = this.#showBuilding(buildingId, floorId))
    const floor = useCurrentFloor().data
    return floor && hasId(floor, floorId) ? floor : undefined
  }

  /** Stops browsing, and reloads the data of the user's own building if another building has replaced it. */
  async showOwnLocation(): Promise<void> {
    const { persistedLocation, resetPersistedLocation } = useCurrentLocation()
    resetPersistedLocation()
    if (persistedLocation.building) await this.setBuilding(persistedLocation.building.id)
  }

  awaitSetBuilding = (): Promise<void> => this.#buildingShown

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
  async changeLocation(...[building, , zoneId, zoneName, coordinates, method]: ChangeOfLocation): Promise<StatusReply> {
    const { loadingService, locationDataService, statusAPIPoller } = this.deps
    const isNewest = this.#beginChange()
    loadingService.locationChangeResponsePending.value = true
    try {
      await locationDataService.fetchAll()
      const isGiven = zoneName && coordinates
      const coords = isGiven ? coordinates : nearCenterOnPolygon(await fetchZoneShape(building, zoneId))
      const reply = await postZone(building, zoneId, coords, !isGiven)
      useWhereami()
        .startPolling()
        .catch(() => {})
      await useCurrentFeatures().refetch()
      if (isNewest()) {
        // A change to the very spot where the user is does not count as a move, but must also end browsing.
        if (deepEqual(coords, useCurrentLocation().persistedLocation.coordinates)) void this.showOwnLocation()
        statusAPIPoller.processStatusResponse(reply)
      }
      this.#pendingMapEvent = { method, coords, floorId: reply.location?.floor_id ?? null }
      this.#notifyMap()
      return reply
    } catch (error) {
      void useCurrentFeatures().fetch()
      trackHttpError('Location Change Error', error)
      throw new LocationChangeError(transformHttpError(error), statusOf(error))
    } finally {
      if (isNewest()) loadingService.locationChangeResponsePending.value = false
    }
  }

  #notifyMap() {
    if (!this.#isMapReady || !this.#pendingMapEvent) return
    emit('Location.changeLocationSuccess', this.#pendingMapEvent)
    this.#pendingMapEvent = undefined
  }

  async #showBuilding(id: Id, floorId?: Id) {
    const building = await this.#load(id, { reportsFailure: floorId === undefined })
    const floor = building?.floors.find(each => hasId(each, floorId))
    const { shown, update } = useCurrentLocation()
    // Without a floor, a request for the displayed building keeps the displayed floor.
    if (!building || (!floor && building.id === shown.building?.id)) return
    const real = this.#findUser()
    const isOwn = floor ? real?.floor?.id === floor.id : real?.building?.id === building.id
    update({ real, browsed: isOwn ? null : { building, floor } })
  }

  /** Resolves to undefined if the request fails or another building has been requested meanwhile. */
  async #load(id: Id, { reportsFailure = true } = {}): Promise<LocationDataBuilding | undefined> {
    await this.deps.locationDataService.fetchAll()
    try {
      return keepBuilding(id) ?? (await fetchBuildingById(id))
    } catch (error) {
      captureException(error)
      if (reportsFailure) reportMissingBuilding(error, id)
    }
  }

  async #follow({ building: { id } }: KnownLocation) {
    // Updates synchronously when the building is already loaded, because the emitter reads the location right away.
    if (keepBuilding(id) ?? (await this.#load(id)))
      useCurrentLocation().update({ real: this.#findUser(), browsed: null })
  }

  /** The user left their zone for another building: loads that building and recomputes the location. */
  async #leaveZone() {
    const { lastBuildingId } = useWhereami()
    if (lastBuildingId) await this.#load(lastBuildingId)
    this.#refreshLocation()
  }

  /** The user's zone is no longer valid. If a map is displayed, it stays on its current floor. */
  #loseZone() {
    const { places, shown, update } = useCurrentLocation()
    const { building, floor } = shown
    const displayed = floor && this.deps.isMapShown() ? { building, floor } : null
    update({ real: this.#findUser(), browsed: places.browsed ?? displayed })
    void this.deps.locationDataService.tryRefreshAll()
  }

  /** Re-resolves the user's and the browsed location against fresh building data, keeping the same view. */
  #refreshLocation() {
    const { places, update } = useCurrentLocation()
    const { browsed } = places
    const building = useLocationData().findBuilding(browsed?.building?.id ?? '') ?? browsed?.building
    const floor = building?.floorHash[browsed?.floor?.name ?? '']
    update({ real: this.#findUser(), browsed: browsed && { building, floor } })
  }

  /** Falls back to the previous location while the new one is unknown. */
  #findUser = () => findUser(this.deps.statusAPIPoller.getLocationInfo()) ?? useCurrentLocation().places.real
}

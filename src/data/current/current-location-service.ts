import { captureException } from '../../base/error-reports'
import { emit, on, type Events } from '../../base/events'
import { statusOf } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import type { StatusReply } from '../../base/records/comfort'
import type { Id, XY } from '../../base/records/common'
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
    /** Asks for the change, with a loading bar. */
    'Location.changeLocation': ChangeOfLocation
    /** Told once there is a map to show it. */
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

/** In words for the user, in English. */
class LocationChangeError extends Error {
  constructor(
    message: string,
    readonly status: number,
  ) {
    super(message)
  }
}

interface Dependencies {
  statusAPIPoller: StatusAPIPoller
  locationDataService: LocationDataService
  loadingService: LoadingService
  /** The user has a floor plan before their eyes. */
  isMapShown: () => boolean
}

/** Follows the user, and shows them other floors and buildings without losing their own place. */
export class CurrentLocationService {
  readonly #newChange = createRequestGuard()
  readonly #temperatures = createFloorTemperatures()
  #isMapReady = false
  /** The last change of which no map has heard yet. */
  #pendingMapEvent: Events['Location.changeLocationSuccess'] | undefined
  #buildingShown: Promise<void> = Promise.resolve()

  constructor(private readonly deps: Dependencies) {
    on('LocationInfo.userMoved', ({ to }) => {
      if (to.zoneIsValid) this.#buildingShown = this.#follow(to)
    })
    on('LocationInfo.updated', info => info.zoneIsValid || this.#loseZone())
    on('statusAPIPoller.clearLocation', () => void this.#leaveZone())
    on('LocationDataService.dataUpdated', () => this.#renew())
    on('auraloMapCanvas.mapReady', () => {
      this.#isMapReady = true
      this.#notifyMap()
    })
    on('auraloMapCanvas.mapRemoved', () => (this.#isMapReady = false))
    on('Location.changeLocation', change => {
      emit('LoaderBar.start')
      const end = () => emit('LoaderBar.success')
      this.changeLocation(...change).then(end, end)
    })
  }

  /** The temperatures of the floor on show. */
  startPolling = () => this.#temperatures.startPolling()
  /** °F by zone id. */
  getTemperatures = () => this.#temperatures.temperatures.value

  /** Shows another building, at first with its first floor. Never fails. */
  setBuilding(id: Id): Promise<void> {
    return (this.#buildingShown = this.#showBuilding(id))
  }

  awaitSetBuilding = (): Promise<void> => this.#buildingShown

  /** Shows another floor of the building on show; one that the building lacks changes nothing. */
  async setFloor(name: string): Promise<Floor | undefined> {
    const buildingShown = this.#buildingShown
    await this.deps.locationDataService.fetchAll()
    await buildingShown
    const { places, shown, update } = useCurrentLocation()
    const floor = shown.building?.floorHash[name]
    if (!floor || buildingShown !== this.#buildingShown) return useCurrentFloor().data
    update({ browsed: floor.id === places.real?.floor?.id ? null : { building: shown.building, floor } })
    return floor
  }

  /** Seats the user in another zone; without a spot or a name of the zone, somewhere near its middle. */
  async changeLocation(...[building, , zoneId, zoneName, coordinates, method]: ChangeOfLocation): Promise<StatusReply> {
    const { loadingService, locationDataService, statusAPIPoller } = this.deps
    const isNewest = this.#newChange()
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
      if (isNewest()) statusAPIPoller.processStatusResponse(reply)
      this.#pendingMapEvent = { method, coords, floorId: reply.location?.floor_id ?? null }
      this.#notifyMap()
      return reply
    } catch (error) {
      void useCurrentFeatures().refetch()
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

  async #showBuilding(id: Id) {
    const building = await this.#load(id)
    const { shown, update } = useCurrentLocation()
    // The floor picker names the building with every floor.
    if (!building || building.id === shown.building?.id) return
    const real = this.#findUser()
    update({ real, browsed: real?.building?.id === building.id ? null : { building } })
  }

  /** The building's data, unless they cannot be read or somebody wants to see another building by now. */
  async #load(id: Id): Promise<LocationDataBuilding | undefined> {
    await this.deps.locationDataService.fetchAll()
    try {
      return keepBuilding(id) ?? (await fetchBuildingById(id))
    } catch (error) {
      captureException(error)
      reportMissingBuilding(error, id)
    }
  }

  async #follow({ building: { id } }: KnownLocation) {
    // Whoever moved the user goes on at once, so a building that is there must not take a moment.
    if (keepBuilding(id) ?? (await this.#load(id)))
      useCurrentLocation().update({ real: this.#findUser(), browsed: null })
  }

  /** Of the zone in another building only the building where the server sees them now is left. */
  async #leaveZone() {
    const { lastBuildingId } = useWhereami()
    if (lastBuildingId) await this.#load(lastBuildingId)
    this.#renew()
  }

  /** The floor does not go away under the user's eyes. */
  #loseZone() {
    const { places, shown, update } = useCurrentLocation()
    const { building, floor } = shown
    const kept = floor && this.deps.isMapShown() ? { building, floor } : null
    update({ real: this.#findUser(), browsed: places.browsed ?? kept })
    void this.deps.locationDataService.tryRefreshAll()
  }

  /** The data of the buildings are new; what is on show stays so. */
  #renew() {
    const { places, update } = useCurrentLocation()
    const { browsed } = places
    const building = useLocationData().findBuilding(browsed?.building?.id ?? '') ?? browsed?.building
    const floor = building?.floorHash[browsed?.floor?.name ?? '']
    update({ real: this.#findUser(), browsed: browsed && { building, floor } })
  }

  /** Until more is known the user stays where they were. */
  #findUser = () => findUser(this.deps.statusAPIPoller.getLocationInfo()) ?? useCurrentLocation().places.real
}

import { computed, reactive } from 'vue'
import type { Id, XY } from '../../base/records/common'
import type { HitDesk } from '../../base/records/search'
import { useService } from '../../base/services'
import { campusIdOf } from '../../data/buildings/campus'
import { useLocationData } from '../../data/buildings/location-data-store'
import { nearCenterOnPolygon } from '../../data/buildings/zone-shape'
import { fetchZoneShape } from '../../data/current/zone-api'
import { useAppPermissions } from '../../data/device/app-permissions-store'
import { describeEndpoint } from '../../data/directions/describe-endpoint'
import { useDirections } from '../../data/directions/directions-store'
import { isEmergencyExit, type DirectionsEndpoint, type EndpointName } from '../../data/directions/endpoint'
import { getPositionEndpoint } from '../../data/directions/position-endpoint'
import { useCurrentLocation } from '../../data/location/current-location-store'
import { useSearch } from '../../data/search/search-store'
import { nameOf, type Hit } from '../hits/hit'
import { resetBrowserFocus } from '../panel/reset-browser-focus'

/** Handles the selection of a hit in directions mode. Choosing an endpoint never changes the user's location. */
export function createRouteEndPicker(closePanel: () => void) {
  const router = useService('router')
  const searchService = useService('SearchService')
  const locationService = useService('CurrentLocationService')
  const directions = useDirections()
  const search = useSearch()
  const { findBuilding } = useLocationData()

  /** The endpoint being chosen. If a link names none, it is the origin, or the destination once an origin is set. */
  const activeEnd = computed((): EndpointName => search.params.toFromActiveInput || (directions.from ? 'to' : 'from'))

  /** The end that is not being chosen. It limits the hits to its campus or building. */
  const otherEnd = computed(() => {
    const end = activeEnd.value === 'to' ? directions.from : directions.to
    if (!end || isEmergencyExit(end)) return undefined
    return { building: end.building.id, campusBuilding: end.campusBuilding ?? null }
  })

  /** The entry that offers the device's position, if that is known. */
  const currentPosition = computed(() => {
    const endpoint = useAppPermissions().locationStatus && getPositionEndpoint()
    return endpoint ? { name: describeEndpoint(endpoint), select: () => setEndpoint(endpoint) } : undefined
  })

  function findCampus(buildingId: Id) {
    const building = findBuilding(buildingId)
    return building && campusIdOf(building)
  }

  /** Whether a saved place is valid for the active endpoint. Search hits are already filtered by the back end. */
  function showForDirections({ building = '' }: Hit): boolean {
    const other = otherEnd.value
    if (!findBuilding(building)?.directionsEnabled) return false
    if (!other) return true
    return other.campusBuilding ? findCampus(building) === other.campusBuilding : building === other.building
  }

  function setEndpoint(endpoint: DirectionsEndpoint, end = activeEnd.value) {
    if (directions.noEndpointsSelected) void locationService.showFloor(endpoint.building.id, endpoint.floor.id)
    directions.setDirectionsEndpoint(end, endpoint)
    if (search.params.q && end === activeEnd.value) closePanel()
  }

  /** Without coordinates, the hit must be a zone, and a point near its centre is used. */
  async function pick(hit: Hit, coordinates?: XY) {
    const { building, floor, floorName = '', buildingShortname = '' } = hit
    if (!building || !floor) throw new Error(`The hit "${hit.id}" has no floor`)
    const end = activeEnd.value
    const replaced = directions[end]
    const { x, y } = coordinates ?? nearCenterOnPolygon(await fetchZoneShape(buildingShortname, hit.id))
    if (!router.includes('app.location.directions') || directions[end] !== replaced) return
    const endpoint = {
      name: nameOf(hit),
      coordinates: { x: Math.round(x), y: Math.round(y) },
      floor: { id: floor, name: floorName },
      building: { id: building, fullname: hit.buildingName ?? findBuilding(building)?.fullname ?? buildingShortname },
      campusBuilding: hit.campusBuilding ?? findCampus(building),
    }
    setEndpoint(endpoint, end)
  }

  async function pickCoworker(coworker: Hit, desk: HitDesk) {
    const { buildingId: building, buildingShortname, floorId: floor, floorName, campusBuilding = null } = desk
    const place = { building, buildingShortname, floor, floorName, campusBuilding }
    await pick({ id: coworker.id, hitType: 'user', name: nameOf(coworker), ...place }, desk)
    search.clearSelectedCoworkerID()
  }

  /** Displays a building and lists its floors, or displays a floor and lists its locations. */
  async function narrowTo(buildingId: Id, floorId?: Id) {
    const isNewest = router.beginNavigation()
    await (floorId ? locationService.showFloor(buildingId, floorId) : locationService.setBuilding(buildingId))
    if (!isNewest()) return
    if (useCurrentLocation().shown.building?.id !== buildingId) throw new Error(`Cannot load building "${buildingId}"`)
    await searchService.setParams({ filter: floorId ? 'locations' : 'floors', term: '' })
    resetBrowserFocus()
  }

  return reactive({ activeEnd, otherEnd, currentPosition, showForDirections, pick, pickCoworker, narrowTo })
}

export type RouteEndPicker = ReturnType<typeof createRouteEndPicker>

import type { Id, XY } from '../../base/records/common'
import type { ScreenName } from '../../base/screens'
import { useService } from '../../base/services'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentLocation } from '../location/current-location-store'
import { RESET_PARAMS } from '../search/search-params'

export interface LocationTarget {
  /** Defaults to the displayed building. */
  buildingShortname?: string | undefined
  /** Pass it whenever it is known: only buildings that have been loaded can be found by their short name. */
  buildingId?: Id | undefined
  /** Defaults to the displayed floor. */
  floorName?: string | undefined
  /** The zone id. Without one, only the building and the floor change. */
  id?: Id | undefined
  visname?: string | undefined
  coordinates?: XY | undefined
  method?: string
}

interface DeskTarget extends Pick<LocationTarget, 'buildingShortname' | 'buildingId' | 'floorName'> {
  floorId: Id
  coordinates: XY
}

/** Moves the user to a building, floor, zone or page. Call it during a component's setup. */
export function useLocationNavigation() {
  const locationService = useService('CurrentLocationService')
  const searchService = useService('SearchService')
  const router = useService('router')
  const locationData = useLocationData()

  /** Unless `permanent`, the floor is only browsed and the user's own location stays as it is. */
  const changeFloor = (floorName: string, permanent = false) => locationService.setFloor(floorName, permanent)

  /** Rejects if the server refuses the move or the building is unknown. */
  async function changeLocation(target: LocationTarget): Promise<void> {
    const shown = useCurrentLocation().currentLocation
    const { buildingShortname = shown.building?.shortname ?? '', floorName = shown.floorName ?? '' } = target
    const { id, visname, coordinates, method = 'search' } = target
    if (id) {
      await locationService.changeLocation(buildingShortname, floorName, id, visname, coordinates, method)
      return
    }
    const buildingId = target.buildingId ?? locationData.findBuildingByShortname(buildingShortname)?.id
    if (!buildingId) throw new Error(`Unknown building "${buildingShortname}"`)
    await locationService.changeBuilding(buildingId)
    if (floorName) await changeFloor(floorName)
  }

  /** Goes to a screen. If this closes the search panel, going back afterwards does not reopen the panel. */
  async function transitionToPage(screen: ScreenName, params: Record<string, unknown> = { ...RESET_PARAMS }) {
    const { current } = router
    const closesPanel = searchService.q && !params.q
    const isSamePage = screen === current.name && (params.itemId ?? null) === (current.params.itemId ?? null)
    if (closesPanel && isSamePage && searchService.closesByGoingBack) return searchService.close()
    if (closesPanel) {
      // On a slow network, the page below the panel would otherwise show until the new one has loaded.
      await router.preload(screen)
      await searchService.setParams(RESET_PARAMS)
    }
    await router.go(screen, { ...params }, isSamePage && !closesPanel ? { location: 'replace' } : {})
  }

  async function changeLocationAndShowOnMap(target: LocationTarget): Promise<void> {
    await changeLocation(target)
    await transitionToPage('app.location')
  }

  /** Moves the user to the zone around a desk, or only to its floor if no zone contains the desk. */
  function showOnMap({ floorId, ...desk }: DeskTarget): Promise<void> {
    const zone = locationData.findZoneForDesk({ ...desk.coordinates, floorId })
    const { buildingShortname, buildingId, floorName, coordinates } = desk
    // Without the zone's name, the move would go to the zone's centre instead of the desk.
    const place = { buildingShortname, buildingId, floorName, coordinates, id: zone?.zoneID, visname: zone?.zoneName }
    return changeLocationAndShowOnMap(place)
  }

  return { changeFloor, changeLocation, transitionToPage, changeLocationAndShowOnMap, showOnMap }
}

import type { Id, XY } from '../../base/records/common'
import type { ScreenName } from '../../base/screens'
import { useService } from '../../base/services'
import { isSameId } from '../../base/utils/id-utils'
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

  /**
   * Moves the user to a building and displays the floor, if one is given. Resolves to false if the building has failed
   * to load, or if another one has been chosen meanwhile.
   */
  async function changeBuilding(buildingId: Id, floorName?: string): Promise<boolean> {
    await locationService.changeBuilding(buildingId)
    if (!isSameId(useCurrentLocation().shown.building?.id, buildingId)) return false
    if (floorName) await changeFloor(floorName)
    return true
  }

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
    await changeBuilding(buildingId, floorName)
  }

  /**
   * Goes to a screen. If this closes the search panel, going back afterwards does not reopen the panel. Resolves to false
   * if the user goes elsewhere while the screen loads. If they chose it earlier, pass the check from that moment.
   */
  async function transitionToPage(
    screen: ScreenName,
    params: Record<string, unknown> = { ...RESET_PARAMS },
    isNewest = router.beginNavigation(),
  ): Promise<boolean> {
    if (!isNewest()) return false
    const { current } = router
    const closesPanel = searchService.q && !params.q
    const isSamePage = screen === current.name && (params.itemId ?? null) === (current.params.itemId ?? null)
    if (closesPanel && isSamePage && searchService.closesByGoingBack) {
      searchService.close()
      return true
    }
    if (closesPanel) {
      // On a slow network, the page below the panel would otherwise show until the new one has loaded.
      await router.preload(screen)
      if (!isNewest() || !(await searchService.setParams(RESET_PARAMS))) return false
    }
    return router.go(screen, { ...params }, isSamePage && !closesPanel ? { location: 'replace' } : {})
  }

  /** Resolves to whether the map has opened. */
  async function changeLocationAndShowOnMap(target: LocationTarget): Promise<boolean> {
    const isNewest = router.beginNavigation()
    await changeLocation(target)
    return transitionToPage('app.location', undefined, isNewest)
  }

  /** Moves the user to the zone around a desk, or only to its floor if no zone contains the desk. */
  function showOnMap({ floorId, ...desk }: DeskTarget): Promise<boolean> {
    const zone = locationData.findZoneForDesk({ ...desk.coordinates, floorId })
    const { buildingShortname, buildingId, floorName, coordinates } = desk
    // Without the zone's name, the move would go to the zone's centre instead of the desk.
    const place = { buildingShortname, buildingId, floorName, coordinates, id: zone?.zoneID, visname: zone?.zoneName }
    return changeLocationAndShowOnMap(place)
  }

  return { changeFloor, changeBuilding, changeLocation, transitionToPage, changeLocationAndShowOnMap, showOnMap }
}

import { ref, watch } from 'vue'
import { on } from '../../base/events'
import type { Id } from '../../base/records/common'
import type { ZoneMode } from '../../base/records/places'
import { DEFAULT_ROUTE, type GoOptions, type ScreenName } from '../../base/screens'
import { CurrentFeature } from '../../data/features/current-feature'
import type { LocationDataBuilding } from '../../data/buildings/location-data'
import { isInside } from '../../data/buildings/zone-shape'
import { useCurrentLocation, type CurrentLocationRecord } from '../../data/location/current-location-store'
import type { CurrentLocationService } from '../../data/current/current-location-service'
import { showMoveError, type LocationChangeError } from '../../data/current/location-change'
import type { Router } from './router'

/** The page for each zone type. */
const pages: Record<ZoneMode, ScreenName> = {
  air: 'app.temperature',
  light: 'app.lighting',
  room: 'app.workRequest',
}

/** The zone type that each page controls. */
const modes: Partial<Record<ScreenName | '', ZoneMode>> = {
  'app.temperature': 'air',
  'app.lighting': 'light',
  'app.workRequest': 'room',
  'app.workRequest.desk': 'room',
  'app.rooms': 'room',
  'app.rooms.book': 'room',
  'app.rooms.booking': 'room',
  'app.rooms.booking.edit': 'room',
}

/**
 * Keeps the current page and the user's zone type in sync. Air, light and room zones overlap. Opening a page moves the
 * user to the zone of that page's type at the same position, and moving to another zone type opens that type's page.
 */
export function followZoneMode(
  router: Pick<Router, 'current' | 'go'>,
  locationService: Pick<CurrentLocationService, 'changeLocation' | 'isChangingBuilding'>,
) {
  /** The zone type that the current page still needs. Each navigation overwrites it. */
  const pendingMode = ref<ZoneMode>()
  let moving = false
  const go = (page: ScreenName, options: GoOptions = {}) =>
    void router.go(page, {}, { ...options, custom: { isAutomatic: true } })
  const goHome = () => go(DEFAULT_ROUTE.name, DEFAULT_ROUTE.options)

  /** The page of another building's room moves the user to that building; a move within this one would undo that. */
  function isPageElsewhere({ floors }: LocationDataBuilding) {
    const { floorId } = router.current.params
    return floorId !== undefined && !floors.some(({ id }) => String(id) === floorId)
  }

  async function moveToPendingMode() {
    const mode = pendingMode.value
    const place = useCurrentLocation().persistedLocation
    // A move within the old building would undo the change to another one.
    if (!mode || moving || locationService.isChangingBuilding || !place.building || !place.zoneIsValid) return
    pendingMode.value = undefined
    if (place.mode === mode || isPageElsewhere(place.building)) return
    const zoneId = place.otherModeZones[mode]
    if (zoneId) {
      moving = true
      await move(place.building, place, zoneId).catch((error: LocationChangeError) => {
        if (modes[router.current.name] !== mode) return
        goHome()
        showMoveError(error)
      })
      moving = false
      // The user may have opened another page during the move.
      void moveToPendingMode()
    } else if (mode === 'room' && !CurrentFeature.get('rooms').hasBuildingAccess()) goHome()
  }

  /**
   * Keeps the user's position if it lies inside the new zone, so that switching back returns them to their previous
   * zone. Without a zone name, `changeLocation` moves them to the zone's centre instead.
   */
  function move({ shortname, floorHash }: LocationDataBuilding, place: CurrentLocationRecord, zoneId: Id) {
    const { floorName = '', coordinates } = place
    const zone = floorHash[floorName]?.locationHash[zoneId]
    const zoneName = zone?.shape && coordinates && isInside(coordinates, zone.shape) ? zone.zoneName : undefined
    return locationService.changeLocation(shortname, floorName, zoneId, zoneName, coordinates, 'page')
  }

  watch(
    () => router.current.name,
    page => (pendingMode.value = modes[page]),
    { immediate: true },
  )
  watch(
    [pendingMode, () => useCurrentLocation().persistedLocation, () => locationService.isChangingBuilding],
    () => void moveToPendingMode(),
  )

  on('LocationInfo.userMoved', ({ from, to }) => {
    const page = router.current.name
    const isPageOfZone = Object.values(pages).some(each => each === page)
    if (moving || !from.zoneIsValid || !to.zoneIsValid || !isPageOfZone || page === pages[to.mode]) return
    if (to.mode !== 'room' || to.workRequestsEnabled) go(pages[to.mode])
    else goHome()
  })
}

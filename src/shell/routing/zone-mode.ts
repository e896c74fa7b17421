import { ref, watch } from 'vue'
import { on } from '../../base/events'
import type { Id } from '../../base/records/common'
import type { ZoneMode } from '../../base/records/places'
import { DEFAULT_ROUTE, type ScreenName } from '../../base/screens'
import { CurrentFeature } from '../../data/features/current-feature'
import type { LocationDataBuilding } from '../../data/buildings/location-data'
import { useCurrentLocation, type CurrentLocationRecord } from '../../data/location/current-location-store'
import type { CurrentLocationService } from '../../data/current/current-location-service'
import type { Router } from './router'

/** Each kind of zone has its page. */
const pages: Record<ZoneMode, ScreenName> = {
  air: 'app.temperature',
  light: 'app.lighting',
  room: 'app.workRequest',
}

/** The kind of zone that a page is about. */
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
 * Keeps the page and the zone of its user together. Zones of air, light and rooms lie over each other: a page seats
 * its user in the zone of its kind at the same spot, and whoever moves to another kind sees the page of that.
 */
export function followZoneMode(
  router: Pick<Router, 'current' | 'go'>,
  locationService: Pick<CurrentLocationService, 'changeLocation'>,
) {
  /** What the page on show still waits for; the page before it has no say any more. */
  const wanted = ref<ZoneMode>()
  let moving = false
  const goHome = () => void router.go(DEFAULT_ROUTE.name, DEFAULT_ROUTE.params, DEFAULT_ROUTE.options)

  async function seat() {
    const mode = wanted.value
    const place = useCurrentLocation().persistedLocation
    if (!mode || moving || !place.building || !place.zoneIsValid) return
    wanted.value = undefined
    if (place.mode === mode) return
    const zoneId = place.otherModeZones[mode]
    if (zoneId) {
      moving = true
      await move(place.building, place, zoneId).catch(() => modes[router.current.name] === mode && goHome())
      moving = false
      // Meanwhile another page may have come.
      void seat()
    } else if (mode === 'room' && !CurrentFeature.get('rooms').hasBuildingAccess()) goHome()
  }

  /** With the zone's name the user keeps their spot, and finds their old zone when they come back. */
  function move({ shortname, floorHash }: LocationDataBuilding, place: CurrentLocationRecord, zoneId: Id) {
    const { floorName = '', coordinates } = place
    const zoneName = floorHash[floorName]?.locationHash[zoneId]?.zoneName
    return locationService.changeLocation(shortname, floorName, zoneId, zoneName, coordinates, 'page')
  }

  watch(
    () => router.current.name,
    page => (wanted.value = modes[page]),
    { immediate: true },
  )
  watch([wanted, () => useCurrentLocation().persistedLocation], () => void seat())

  on('LocationInfo.userMoved', ({ from, to }) => {
    const page = router.current.name
    const isPageOfZone = Object.values(pages).some(each => each === page)
    if (moving || !from.zoneIsValid || !to.zoneIsValid || !isPageOfZone || page === pages[to.mode]) return
    if (to.mode !== 'room' || to.workRequestsEnabled) void router.go(pages[to.mode])
    else goHome()
  })
}

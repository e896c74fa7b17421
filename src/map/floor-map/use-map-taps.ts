import { computed, ref, shallowRef, watch, watchEffect, type Ref } from 'vue'
import { trackEvent } from '../../base/analytics'
import { emit, useEvent } from '../../base/events'
import type { Id, XY } from '../../base/records/common'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { transformHttpError } from '../../data/app/transform-http-error'
import { isLayerVisible } from '../../data/availability/visible-layers'
import type { Floor, Zone } from '../../data/buildings/location-data'
import { useDirections } from '../../data/directions/directions-store'
import { useCurrentLocation } from '../../data/location/current-location-store'
import { useSearch } from '../../data/search/search-store'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { distance, getPreferredZone, type Place } from './place-at'
import { texts } from './texts'
import type { Selection } from './use-selection'

/** How close to a room's marker, in floor pixels, a tap must be to close that room's drawer. */
const ROOM_MARKER_REACH = 16

/** Turns taps on the plan and drops of the location pin into popups, location changes and building changes. */
export function useMapTaps(floor: Readonly<Ref<Floor>>, selection: Selection, { isReadOnly = false } = {}) {
  const locationService = useService('CurrentLocationService')
  const location = useCurrentLocation()
  /** The location change in flight. */
  const move = shallowRef<{ at: XY; zoneId: Id }>()
  /** Why the last location change failed, not yet translated. */
  const errorMessage = ref('')
  let isFollowingLink = false

  const zoneOf = (place: Place) => getPreferredZone(place, location.persistedLocation.mode)

  function tap(at: XY) {
    if (selection.shownIn.value === 'popup') return selection.close()
    if (move.value || isFollowingLink) return
    const tapped = selection.findPlace(at)
    const amenity = isLayerVisible('amenities') && !tapped.linkedBuildingId ? tapped.amenity : undefined
    // A tap anywhere on an amenity's icon counts as a tap on its centre, unless it hits a building link.
    const place = amenity ? selection.findPlace({ x: amenity.x, y: amenity.y }) : tapped
    useSearch().updateSelectedDeskOnMap(null)
    if (place.linkedBuildingId) void followBuildingLink(place.linkedBuildingId)
    else if (zoneOf(place) ?? place.deskId ?? amenity) selectPlace(place.at)
    else showNoZoneToast()
  }

  /** A desk or amenity outside all zones opens without a location change. */
  function selectPlace(at: XY) {
    if (zoneOf(selection.findPlace(at))) selectMapPoint(at)
    else selection.open(at)
  }

  /** Moves the user to the zone at a point and opens its popup. Does nothing outside all zones. */
  function selectMapPoint(at: XY) {
    const place = selection.findPlace(at)
    const zone = zoneOf(place)
    if (!zone) return
    if (isOpenInDrawer(place)) selection.close()
    else selection.open(at, { hasPin: !isReadOnly })
    if (!isReadOnly && zone.zoneID !== move.value?.zoneId) void changeLocation(zone, at)
  }

  function isOpenInDrawer({ at, deskId }: Place): boolean {
    if (selection.shownIn.value !== 'drawer') return false
    if (deskId ?? selection.desk.value) return deskId === selection.desk.value?.id
    const marker = selection.room.value?.centroid
    return marker !== undefined && distance(marker, at) < ROOM_MARKER_REACH
  }

  async function changeLocation({ zoneID, zoneName }: Zone, at: XY) {
    const { buildingShortname, name } = floor.value
    const thisMove = (move.value = { at, zoneId: zoneID })
    errorMessage.value = ''
    try {
      await locationService.changeLocation(buildingShortname, name, zoneID, zoneName, at, 'map')
      trackEvent('Location Changed', {
        Location: `${buildingShortname} ${name} ${zoneID}`,
        'Location Change Method': 'Map',
      })
    } catch (error) {
      if (move.value !== thisMove) return
      errorMessage.value = (error as Error).message
      selection.close()
    } finally {
      if (move.value === thisMove) move.value = undefined
    }
  }

  async function followBuildingLink(buildingId: Id) {
    // A tap on the overview of a route across the campus must not move the user.
    if (isReadOnly || useDirections().path) return
    isFollowingLink = true
    try {
      if (await locationService.changeBuilding(buildingId)) emit('statusAPIPoller.clearLocation')
    } catch (error) {
      showErrorToast('buildingLinkFailed', t(transformHttpError(error)))
    } finally {
      isFollowingLink = false
    }
  }

  watchEffect(() => (selection.locationChangeViaMapPending.value = move.value !== undefined))
  watch(
    () => floor.value.id,
    () => (errorMessage.value = ''),
  )
  useEvent('LocationSearch.changeLocationError', ({ message }) => (errorMessage.value = message))

  return { tap, selectPlace, selectMapPoint, errorMessage, movingTo: computed(() => move.value?.at) }
}

function showNoZoneToast() {
  emit('toast.showToast', {
    id: 'noZonesAtCoordsToast',
    icon: { name: 'alert' },
    style: 'error-2',
    title: t(texts.auraloNotAvailable),
    description: t(texts.selectAnotherLocation),
    duration: 5000,
  })
}

import { nextTick, onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { useEvent, type Events } from '../../base/events'
import type { XY } from '../../base/records/common'
import { createRequestGuard } from '../../base/request-guard'
import { useService } from '../../base/services'
import { Desk } from '../../data/availability/desk'
import { RoomDetailsService } from '../../data/availability/room-details-service'
import type { Floor } from '../../data/buildings/location-data'
import { nearCenterOnPolygon } from '../../data/buildings/zone-shape'
import { useCurrentLocation } from '../../data/location/current-location-store'
import { useMapRequests, type MapRequest } from '../../data/map-requests/map-requests-store'
import { isSameSpot } from './place-at'
import type { Camera } from './use-camera'
import type { Selection } from './use-selection'

/** A location change by one of these methods opens the new place's popup. */
const METHODS_WITH_POPUP = ['search', 'greeting', 'deeplink', 'Map BlueDot']

interface Dependencies {
  selection: Selection
  camera: Camera
  /** Acts like a tap at the point. */
  selectPlace: (at: XY) => void
  blueDot: Readonly<Ref<XY | undefined>>
}

/** Handles other screens' requests to the map, and displays the location changes made on those screens. */
export function useMapRequestHandling(floor: Readonly<Ref<Floor>>, deps: Dependencies) {
  const { selection, camera, selectPlace, blueDot } = deps
  const locationService = useService('CurrentLocationService')
  const store = useMapRequests()
  const beginRequest = createRequestGuard()
  /** The one coworker from the search results whose desk is pinned. */
  const coworker = shallowRef<MapRequest & { kind: 'coworker' }>()

  /** Undefined while the request concerns another floor. */
  function locate(request: MapRequest): XY | undefined {
    if (request.kind === 'amenity') return floor.value.amenities.find(({ id }) => id === request.id)
    if (request.kind !== 'room') return request.at.floorId === floor.value.id ? request.at : undefined
    const shape = floor.value.locationHash[request.id]?.shape
    return shape && nearCenterOnPolygon(shape)
  }

  function takeRequest() {
    const { request } = store
    const found = request && locate(request)
    if (!found) return
    const at = { x: found.x, y: found.y }
    store.request = undefined
    beginRequest()
    selection.close()
    if (request.kind === 'coworker') coworker.value = request
    if (request.kind === 'coworker' || request.kind === 'zoom') return camera.zoomTo(at)
    camera.centerOn(at)
    if (request.kind === 'amenity') selectPlace(at)
    else void openWhenLoaded(at)
  }

  /** Waits for the floor's desks and rooms, because they decide what lies at the point. */
  async function openWhenLoaded(at: XY) {
    const isNewest = beginRequest()
    const { id } = floor.value
    await Promise.all([Desk.awaitUpdatesForFloor(id), RoomDetailsService.awaitUpdatesForFloor(id)])
    if (!isNewest() || floor.value.id !== id) return
    selection.open(at, { hasPin: isSameSpot(at, useCurrentLocation().persistedLocation.coordinates) })
  }

  async function showNewLocation({ method, coords, floorId }: Events['Location.changeLocationSuccess']) {
    if (!METHODS_WITH_POPUP.includes(method)) return
    const isNewest = beginRequest()
    await locationService.awaitSetBuilding()
    await nextTick()
    if (!isNewest() || floorId !== floor.value.id) return
    const dot = method === 'deeplink' ? undefined : blueDot.value
    if (dot) camera.fit([coords, dot])
    else camera.centerOn(coords)
    await openWhenLoaded(coords)
  }

  useEvent('Location.changeLocationSuccess', change => void showNewLocation(change))
  useEvent('auraloMapCanvas.mapReady', takeRequest)
  watch([() => store.request, floor], takeRequest, { flush: 'post' })
  // When the user opens a place, cancels any request that is still waiting for the floor's data.
  watch(selection.place, place => place && beginRequest(), { flush: 'sync' })
  watch(floor, ({ id }) => {
    if (coworker.value?.at.floorId !== id) coworker.value = undefined
  })
  onScopeDispose(beginRequest)

  return { coworker }
}

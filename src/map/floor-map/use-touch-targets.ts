import type { Ref } from 'vue'
import type { XY } from '../../base/records/common'
import { Desk } from '../../data/availability/desk'
import { Room } from '../../data/availability/room'
import { isLayerVisible } from '../../data/availability/visible-layers'
import type { Floor } from '../../data/buildings/location-data'
import type { FloorView } from '../engine/floor-view'
import { getDeskWidth, getPixelSize, getRoomRadius } from '../layers/sizes'
import { useLooks } from '../layers/use-looks'
import { distance } from './place-at'
import type { Selection } from './use-selection'

/** How far a finger may land from the centre of a symbol. In screen pixels. */
const TOUCH_RADIUS = 22

/**
 * Returns a function that moves a touch to the centre of the nearest desk or room symbol in reach, because the symbols
 * can be smaller than a fingertip. A building link or a closer amenity under the finger keeps the touch.
 */
export function useTouchTargets(floor: Readonly<Ref<Floor>>, selection: Selection, view: FloorView) {
  const looks = useLooks(() => floor.value.id)

  function getSymbols() {
    const { id, marker_scaling_factor: feetPerPixel } = floor.value
    const desks = isLayerVisible('desks') ? Desk.onFloor(id) : []
    const rooms = isLayerVisible('room') ? Room.onFloor(id).filter(room => looks.ofRoom(room)) : []
    const [deskRadius, roomRadius] = [getDeskWidth(feetPerPixel) / 2, getRoomRadius(feetPerPixel, view.zoom.value)]
    return [
      ...desks.map(({ x, y }) => ({ at: { x, y }, radius: deskRadius })),
      ...rooms.flatMap(({ centroid }) => (centroid ? { at: centroid, radius: roomRadius } : [])),
    ]
  }

  return (touch: XY): XY => {
    const { linkedBuildingId, amenity } = selection.findPlace(touch)
    if (linkedBuildingId) return touch
    const touchRadius = TOUCH_RADIUS * getPixelSize(view.zoom.value)
    let nearest = touch
    let nearestDistance = amenity && isLayerVisible('amenities') ? distance(amenity, touch) : Infinity
    for (const { at, radius } of getSymbols()) {
      const away = distance(at, touch)
      if (away > Math.max(touchRadius, radius) || away >= nearestDistance) continue
      nearest = at
      nearestDistance = away
    }
    return nearest
  }
}

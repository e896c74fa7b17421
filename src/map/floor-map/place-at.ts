import type { Id, Polygon, XY } from '../../base/records/common'
import type { ZoneMode } from '../../base/records/places'
import type { Floor, FloorAmenity, Zone } from '../../data/buildings/location-data'
import { isInside } from '../../data/buildings/zone-shape'
import { getDeskWidth } from '../layers/sizes'

/** Everything that lies at one point of a floor. */
export interface Place {
  at: XY
  zones: Partial<Record<ZoneMode, Zone>>
  deskId: Id | undefined
  amenity: FloorAmenity | undefined
  /** The building that this spot of a campus plan leads to. */
  linkedBuildingId: Id | undefined
}

type PlanFloor = Pick<Floor, 'locations' | 'amenities' | 'buildingLinks' | 'marker_scaling_factor'>

export const distance = (a: XY, b: XY) => Math.hypot(a.x - b.x, a.y - b.y)

/** Allows for a server that rounds coordinates to whole pixels. */
export const isSameSpot = (a: XY, b: XY | undefined) => b !== undefined && distance(a, b) < 2

/** A malformed shape contains no point. */
function contains(shape: Polygon | undefined, at: XY): boolean {
  try {
    return shape !== undefined && isInside(at, shape)
  } catch {
    return false
  }
}

/** Where two things of one kind overlap, the later one wins, because it is drawn on top. */
export function placeAt(at: XY, floor: PlanFloor, desks: readonly (XY & { id: Id })[]): Place {
  const half = getDeskWidth(floor.marker_scaling_factor) / 2
  const zones = Object.values(floor.locations)
    .flat()
    .filter(zone => contains(zone.shape, at))
  return {
    at,
    zones: Object.fromEntries(zones.map(zone => [zone.mode, zone])),
    deskId: desks.filter(({ x, y }) => Math.abs(x - at.x) <= half && Math.abs(y - at.y) <= half).at(-1)?.id,
    amenity: floor.amenities.filter(amenity => distance(amenity, at) < amenity.radius).at(-1),
    linkedBuildingId: floor.buildingLinks?.filter(link => contains(link.shape, at)).at(-1)?.to.buildingId,
  }
}

/** The zone that a tap selects: the one of the user's current mode, else the room, air or light zone. */
export function getPreferredZone({ zones }: Pick<Place, 'zones'>, mode: ZoneMode | undefined): Zone | undefined {
  return (mode && zones[mode]) ?? zones.room ?? zones.air ?? zones.light
}

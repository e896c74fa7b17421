import type { Id, Polygon } from '../../base/records/common'
import type * as server from '../../base/records/places'
import { indexBy, type Index } from '../../base/utils/object-utils'
import { naturalCompare } from '../../base/utils/string-utils'

/** The server's building record, extended with lookup indexes. */
export interface LocationDataBuilding extends Omit<server.LocationBuilding, 'floors'> {
  /** Only floors that have zones or links to other buildings. */
  floors: readonly Floor[]
  /** By name. */
  floorHash: Index<Floor>
  hasBookableRooms: boolean
  hasRoomOccupancy: boolean
  hasAutoRelease: boolean
}

export interface Floor extends Omit<server.Floor, 'locations' | 'amenities'> {
  locations: Partial<Record<server.ZoneMode, readonly Zone[]>>
  /** The zones of all modes. */
  locationHash: Index<Zone>
  amenities: readonly FloorAmenity[]
  /** True if votes in all air zones of the floor are only recorded and do not change the temperature. */
  allFeedbackOnly: boolean
  buildingId: Id
  buildingShortname: string
  buildingFullname: string
}

interface OnFloor {
  buildingId: Id
  floorId: Id
  floorSpaceId: Id | null | undefined
}
export interface Zone extends Omit<server.Zone, 'shape'>, OnFloor {
  mode: server.ZoneMode
  /** Missing for a zone that is not drawn on the floor plan. */
  shape?: Polygon | undefined
}
export type FloorAmenity = server.Floor['amenities'][number] & OnFloor

/** A zone together with its floor and building. */
export interface VerboseLocation {
  location: Zone
  floor: Pick<Floor, 'id' | 'name' | 'mapDimensions' | 'beaconsAvailable'>
  building: Pick<LocationDataBuilding, 'id' | 'shortname' | 'fullname' | 'spaceConfigs'>
}

/** @param hideRooms drops room zones; set when the data stream, which rooms depend on, is disabled */
export function normalizeLocationData(building: server.LocationBuilding, hideRooms: boolean): LocationDataBuilding {
  const floors = building.floors
    .map(floor => normalizeFloor(floor, building, hideRooms))
    .filter(floor => Object.keys(floor.locations).length || floor.buildingLinks?.length)
  const rooms = floors.flatMap(floor => floor.locations.room ?? [])
  return {
    ...building,
    floors,
    floorHash: indexBy(floors, floor => floor.name),
    hasBookableRooms: rooms.some(room => room.isBookable),
    hasRoomOccupancy: rooms.some(room => room.occupancyEnabled),
    hasAutoRelease: rooms.some(room => room.autoReleaseEnabled),
  }
}

function normalizeFloor(floor: server.Floor, building: server.LocationBuilding, hideRooms: boolean): Floor {
  const place: OnFloor = { buildingId: building.id, floorId: floor.id, floorSpaceId: floor.space_id }
  const locations: Floor['locations'] = {}
  for (const [mode, zones] of Object.entries(floor.locations) as [server.ZoneMode, server.Zone[]][]) {
    if (!zones.length || (hideRooms && mode === 'room')) continue
    locations[mode] = zones.map(zone => ({ ...zone, ...place, mode }))
  }
  return {
    ...floor,
    marker_scaling_factor: floor.marker_scaling_factor || 0.1,
    locations,
    locationHash: indexBy(Object.values(locations).flat(), zone => zone.zoneID),
    amenities: floor.amenities.map(amenity => ({ ...amenity, ...place })),
    allFeedbackOnly: (locations.air ?? []).every(zone => zone.feedbackOnly),
    buildingId: building.id,
    buildingShortname: building.shortname,
    buildingFullname: building.fullname,
  }
}

/** The first floor in natural name order. */
export const defaultFloorOf = ({ floors }: LocationDataBuilding): Floor | undefined =>
  [...floors].sort((a, b) => naturalCompare(a.name, b.name))[0]

export function toVerboseLocations({ id, shortname, fullname, spaceConfigs, floors }: LocationDataBuilding) {
  const building = { id, shortname, fullname, spaceConfigs }
  return floors.flatMap(({ id, name, mapDimensions, beaconsAvailable, locationHash }) => {
    const floor = { id, name, mapDimensions, beaconsAvailable }
    return Object.values(locationHash).map((location): VerboseLocation => ({ location, floor, building }))
  })
}

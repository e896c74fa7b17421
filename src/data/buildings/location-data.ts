import type { Id } from '../../base/records/common'
import type * as server from '../../base/records/places'
import { indexBy, type Index } from '../../base/utils/object-utils'
import { naturalCompare } from '../../base/utils/string-utils'

/** What the server tells of a building, with everything laid out for looking it up. */
export interface LocationDataBuilding extends Omit<server.LocationBuilding, 'floors'> {
  /** Only those that have something to show. */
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
  /** What people ask for here changes nothing. */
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
export type Zone = server.Zone & OnFloor & { mode: server.ZoneMode }
export type FloorAmenity = server.Floor['amenities'][number] & OnFloor

/** A zone with what names its place. */
export interface VerboseLocation {
  location: Zone
  floor: Pick<Floor, 'id' | 'name' | 'mapDimensions' | 'beaconsAvailable'>
  building: Pick<LocationDataBuilding, 'id' | 'shortname' | 'fullname' | 'spaceConfigs'>
}

/** @param hideRooms rooms live on the data stream, and are nothing without it */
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

/** The first by name. */
export const defaultFloorOf = ({ floors }: LocationDataBuilding): Floor | undefined =>
  [...floors].sort((a, b) => naturalCompare(a.name, b.name))[0]

export function toVerboseLocations({ id, shortname, fullname, spaceConfigs, floors }: LocationDataBuilding) {
  const building = { id, shortname, fullname, spaceConfigs }
  return floors.flatMap(({ id, name, mapDimensions, beaconsAvailable, locationHash }) => {
    const floor = { id, name, mapDimensions, beaconsAvailable }
    return Object.values(locationHash).map((location): VerboseLocation => ({ location, floor, building }))
  })
}

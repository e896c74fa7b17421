/*
 * Converts the seeded buildings, floors, zones, amenities, rooms, desks and neighborhoods into
 * flat search records. `common` supplies what every record has, `onFloor` adds the position within
 * a building, and each kind then adds its own members. The list is assembled once at load time and
 * holds no state of a world, so bookings never show up in it. The small helpers are exported so
 * that people and availability records use the same ids and flags.
 */
import type { Id } from '../../src/base/records/common'
import type { SearchHit } from '../../src/base/records/search'
import type { Floor, LocationBuilding } from '../../src/base/records/places'
import { amenityKinds } from '../seed/amenity-kinds'
import { sites } from '../seed/buildings'
import { desks, rooms } from '../seed/desks'
import { locations } from '../seed/locations'
import { seedNeighborhoods } from '../seed/neighborhoods'

export type SearchRecord = SearchHit & { objectID: string }

export const toSwitch = (isOn: boolean): 0 | 1 => (isOn ? 1 : 0)
/**
 * Free ranges build their `parentID` with this function too, and the hosted index looks up the
 * place by it: `d-hq-3-17` becomes `o-d-hq-3-17`. Both sides must keep the same form.
 */
export const objectIdOf = (id: Id) => `o-${id}`
/** The id of a building's campus. For a campus, that is its own id. */
export const campusOf = ({ id, isCampus, campusBuildingId }: LocationBuilding) => (isCampus ? id : campusBuildingId)

/**
 * There is no `building` member here, because a building's own record does not have one. Records
 * inside a building add it themselves, which is why the exclusion at the end tests both `id` and
 * `building`.
 */
const common = (id: Id, name: string, building: LocationBuilding) => ({
  id,
  objectID: objectIdOf(id),
  name,
  buildingName: building.fullname,
  buildingShortname: building.shortname,
  campusBuilding: campusOf(building),
  directionsEnabled: toSwitch(building.directionsEnabled),
})

/**
 * Rooms and desks have these members and can be passed to `onFloor` as they are. Their other
 * members are not copied.
 */
interface Place {
  id: Id
  name: string
  building: LocationBuilding
  floor: Floor
}
/**
 * Floor records do not use this, so they have no `floor` member. A filter on `floor` finds what is
 * on a floor, but not the floor's own record.
 */
const onFloor = ({ id, name, building, floor }: Place) => ({
  ...common(id, name, building),
  visname: name,
  building: building.id,
  floor: floor.id,
  floorName: floor.name,
})

function ofBuilding(building: LocationBuilding): SearchRecord[] {
  const { record, country } = sites.find(({ record: { id } }) => id === building.id)!
  const { shortname, city } = record
  const own = common(building.id, building.fullname, building)
  // The building comes first, then each floor followed by its zones and amenities. A floor may
  // have no air zones. `hasLight` is decided for the whole floor, so all its zones share the
  // value. The kind of each amenity must exist in `amenityKinds`, or loading this module throws.
  return [
    { ...own, searchGroup: 'Building', documentType: 'Building', shortname, country, city },
    ...building.floors.flatMap((floor): SearchRecord[] => [
      { ...common(floor.id, floor.name, building), searchGroup: 'Floor', documentType: 'Floor', building: building.id },
      ...(floor.locations.air ?? []).map(({ zoneID, zoneName }) => ({
        ...onFloor({ id: zoneID, name: zoneName, building, floor }),
        searchGroup: 'Location' as const,
        documentType: 'AirLocation' as const,
        hasAir: 1 as const,
        hasLight: toSwitch('light' in floor.locations),
      })),
      ...floor.amenities.map(({ id, visname, kind, x, y }) => ({
        ...onFloor({ id, name: visname, building, floor }),
        searchGroup: 'Amenity' as const,
        documentType: 'Amenity' as const,
        kind,
        category: amenityKinds[kind]!.category,
        x,
        y,
      })),
    ]),
  ]
}

/**
 * The order matters: hits with equal scores are returned in the order of this list, so buildings
 * come before rooms, rooms before desks, and neighborhoods last.
 */
const allPlaceRecords: readonly SearchRecord[] = [
  ...locations.flatMap(ofBuilding),
  ...[...rooms.values()].map((room): SearchRecord => ({
    ...onFloor(room),
    searchGroup: 'Room',
    documentType: 'RoomLocation',
    description: room.description,
    capacity: room.capacity,
    neighborhood: room.neighborhoodId,
    hasBooking: toSwitch(room.isBookable),
    hasOccupancy: toSwitch(room.occupancyEnabled),
  })),
  ...[...desks.values()].map((desk): SearchRecord => ({
    ...onFloor(desk),
    searchGroup: 'Desk',
    documentType: 'Desk',
    description: desk.description,
    neighborhood: desk.neighborhoodId,
    hasBooking: toSwitch(desk.isBookable),
    x: desk.x,
    y: desk.y,
  })),
  ...[...seedNeighborhoods.values()].map(({ neighborhood, building, floor, ...own }): SearchRecord => ({
    ...onFloor({ id: neighborhood.id, name: neighborhood.name, building, floor }),
    searchGroup: 'Neighborhood',
    documentType: 'Neighborhood',
    color: neighborhood.color,
    hasDesks: toSwitch(own.desks.length > 0),
    hasRooms: toSwitch(own.rooms.length > 0),
  })),
]

/**
 * Static search records for buildings, floors, zones, amenities, rooms, desks and neighborhoods. Birch Tower is left
 * out: only its kiosk may see it, and the hosted index has no access rules.
 */
export const placeRecords = allPlaceRecords.filter(record => ![record.id, record['building']].includes('b-tower'))

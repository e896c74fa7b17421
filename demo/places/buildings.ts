import type { Id } from '../../src/base/records/common'
import type { BuildingRecord, Floor } from '../../src/base/records/places'
import { throwHttpError } from '../middleware/error-response'
import { sites } from '../seed/buildings'
import { locations, zones, type PlacedZone } from '../seed/locations'
import type { User } from '../session/users'
import type { World } from '../world'

const BIRCH: Partial<BuildingRecord> = {
  brandImageUrl: '/media/birch.svg',
  brandImageAlt: 'Birch',
  brandHeader: 'Birch',
  brandSubheader: 'Three houses, one garden, and a lot of good coffee.',
}

/** The current building records by id. Tests can change them. */
export const createBuildings = () =>
  new Map(
    sites.map(({ record }): [Id, BuildingRecord] => {
      const brand = record.portfolio.id === 'p-birch' ? BIRCH : {}
      return [record.id, { imageUrl: `/media/${record.id}.svg`, ...brand, ...record }]
    }),
  )

/**
 * Whether the user has access to a building. Birch Tower is for its own kiosk alone, Fay sees only Harbor Point, Gus
 * sees none, and all others see the rest.
 */
export function maySee({ name }: User, buildingId: Id): boolean {
  if (name === 'tower' || buildingId === 'b-tower') return name === 'tower' && buildingId === 'b-tower'
  return name === 'fay' ? buildingId === 'b-bay' : name !== 'gus'
}

export function findBuilding(world: World, user: User, id: Id): BuildingRecord {
  const record = world.of(createBuildings).get(id)
  if (!record || !maySee(user, id)) throwHttpError(404, 'no such building')
  return record
}

/** Finds the floor for a URL such as `/building/hq/floor/3/`, or responds with 404. */
export function findFloor(user: User, { short, floor: name }: { short: string; floor: string }): Floor {
  const building = locations.find(({ shortname }) => shortname === short)
  const floor = building?.floors.find(floor => floor.name === name)
  if (!floor || !maySee(user, building!.id)) throwHttpError(404, 'no such floor')
  return floor
}

/** Finds the zone for a URL such as `/building/hq/zone/id:za-hq-3-5/`, or responds with 404. */
export function findZone(user: User, { short, zoneKey }: { short: string; zoneKey: string }): PlacedZone {
  const placed = zones.get(zoneKey.replace(/^id:/, ''))
  if (placed?.building.shortname !== short || !maySee(user, placed.building.id)) throwHttpError(404, 'no such zone')
  return placed
}

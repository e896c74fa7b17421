import type { Id } from '../../src/base/records/common'
import type { BuildingRecord, Floor } from '../../src/base/records/places'
import { refuse } from '../middleware/error-response'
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

/** The buildings' records as they are now; a test may change them. */
export const createBuildings = () =>
  new Map(
    sites.map(({ record }): [Id, BuildingRecord] => {
      const brand = record.portfolio.id === 'p-birch' ? BIRCH : {}
      return [record.id, { imageUrl: `/media/${record.id}.svg`, ...brand, ...record }]
    }),
  )

/** Two people belong elsewhere: one company has a single building, one person none yet. */
export function maySee({ name }: User, buildingId: Id): boolean {
  return name === 'fay' ? buildingId === 'b-bay' : name !== 'gus'
}

export function findBuilding(world: World, user: User, id: Id): BuildingRecord {
  const record = world.of(createBuildings).get(id)
  if (!record || !maySee(user, id)) refuse(404, 'no such building')
  return record
}

/** The floor of an address such as `/building/hq/floor/3/`. */
export function findFloor(user: User, { short, floor: name }: { short: string; floor: string }): Floor {
  const building = locations.find(({ shortname }) => shortname === short)
  const floor = building?.floors.find(floor => floor.name === name)
  if (!floor || !maySee(user, building!.id)) refuse(404, 'no such floor')
  return floor
}

/** The zone of an address such as `/building/hq/zone/id:za-hq-3-5/`. */
export function findZone(user: User, { short, zoneKey }: { short: string; zoneKey: string }): PlacedZone {
  const placed = zones.get(zoneKey.replace(/^id:/, ''))
  if (placed?.building.shortname !== short || !maySee(user, placed.building.id)) refuse(404, 'no such zone')
  return placed
}

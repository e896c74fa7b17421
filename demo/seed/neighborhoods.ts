import type { Id } from '../../src/base/records/common'
import type { Neighborhood } from '../../src/base/records/map'
import { desks, rooms, type Desk, type Room } from './desks'
import { zones, type PlacedZone } from './locations'

/** An area of a floor that is assigned to a team. */
export interface SeedNeighborhood extends Pick<PlacedZone, 'floor' | 'building'> {
  neighborhood: Neighborhood
  /** Only bookable rooms and desks are listed. */
  rooms: readonly Room[]
  desks: readonly Desk[]
}

/** Ordered west to east. The colours cover the formats that the app accepts: with "#", without, and empty. */
const LOOKS = [
  { name: 'Meadow', color: '#d9ecc4' },
  { name: 'Brook', color: 'bfe3e0' },
  { name: 'Grove', color: '#fadfc6' },
  { name: 'Moor', color: '' },
]
/** The y coordinate of the name labels, in the corridor between desks and rooms. */
const NAMES_AT = 740

function toSeedNeighborhood(id: Id): SeedNeighborhood {
  const isIn = (place: Room | Desk) => place.isBookable && place.neighborhoodId === id
  const own = { rooms: [...rooms.values()].filter(isIn), desks: [...desks.values()].filter(isIn) }
  const outlines = own.rooms.map(room => zones.get(room.id)!.zone.shape.coordinates[0]!.slice(0, 4))
  const across = [...outlines.flat().map(([x]) => x!), ...own.desks.map(({ x }) => x)]
  const neighborhood: Neighborhood = {
    id,
    ...LOOKS[Number(id.at(-1)) - 1]!,
    centroid: { x: Math.round((Math.min(...across) + Math.max(...across)) / 2), y: NAMES_AT },
    items: [
      ...outlines.map(outline => ({ type: 'room' as const, polygon: outline.join(), shape: 'rect' as const })),
      ...own.desks.map(({ x, y }) => ({ type: 'desk' as const, x, y, imagemap: null })),
    ],
  }
  const { floor, building } = own.rooms[0]!
  return { neighborhood, floor, building, ...own }
}

export const seedNeighborhoods: ReadonlyMap<Id, SeedNeighborhood> = new Map(
  [...new Set([...rooms.values()].map(({ neighborhoodId }) => neighborhoodId))].map(id => [id, toSeedNeighborhood(id)]),
)

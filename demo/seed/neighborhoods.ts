import type { Id } from '../../src/base/records/common'
import type { Neighborhood } from '../../src/base/records/map'
import { desks, rooms, type Desk, type Room } from './desks'
import { zones, type PlacedZone } from './locations'

/** A part of a floor that teams call their own. */
export interface SeedNeighborhood extends Pick<PlacedZone, 'floor' | 'building'> {
  neighborhood: Neighborhood
  /** Those that can be booked. */
  rooms: readonly Room[]
  desks: readonly Desk[]
}

/** From west to east. The app takes colours with and without "#", and none. */
const LOOKS = [
  { name: 'Meadow', color: '#88cc66' },
  { name: 'Brook', color: '3fa7d6' },
  { name: 'Grove', color: '#e0a030' },
  { name: 'Moor', color: '' },
]
/** Names stand in the corridor between desks and rooms. */
const NAMES_AT = 740

function toQuarter(id: Id): SeedNeighborhood {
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
  [...new Set([...rooms.values()].map(({ neighborhoodId }) => neighborhoodId))].map(id => [id, toQuarter(id)]),
)

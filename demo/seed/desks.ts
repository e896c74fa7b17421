import type { RoomDetails } from '../../src/base/records/bookings'
import type { Id, XY } from '../../src/base/records/common'
import type { Floor, LocationBuilding } from '../../src/base/records/places'
import { deskCountOf, sites } from './buildings'
import { planFloor } from './floor-plan'
import { locations } from './locations'

interface Bookable {
  id: Id
  name: string
  description: string
  floor: Floor
  building: LocationBuilding
  neighborhoodId: Id
  isBookable: boolean
}

export interface Desk extends Bookable, XY {
  /** Counts from 1 on each floor. */
  number: number
}

/** A room has the same id as its room zone. */
export interface Room extends Bookable {
  /** Counts from 1 on each floor. */
  number: number
  capacity: number
  /** Whether it has a calendar at all. */
  hasCalendarFeed: boolean
  calendarKind: RoomDetails['calendarKind']
  occupancyEnabled: boolean
  workOrderEnabled: boolean
  /** In minutes. `maxDurationTime` is the longest booking; `leadTime` is how far ahead a booking may start. */
  maxDurationTime: number | null
  leadTime: number | null
}

const CAPACITIES = [4, 6, 8, 12, 4, 6, 8, 20, 4, 10, 2, 2, 6]
const IVY = 10
/** The last desks of a large floor are first come, first served. */
const UNBOOKABLE_DESKS = 2

const keyOf = ({ shortname }: LocationBuilding, { id }: Floor) => `${shortname}-${id.slice(1 + shortname.length)}`

/** Neighborhoods follow the columns of the air zones. */
const neighborhoodAt = (key: string, floor: Floor, x: number): Id =>
  `n-${key}-${Math.floor(x / (floor.mapDimensions.x === 4000 ? 1000 : 1140)) + 1}`

const floors = locations.flatMap(building =>
  building.floors.map(floor => ({ building, floor, key: keyOf(building, floor) })),
)

/** Every desk by its id; `desksOf` has those of a floor. */
export const desks: ReadonlyMap<Id, Desk> = new Map(
  floors.flatMap(({ building, floor, key }) => {
    const site = sites.find(({ record }) => record.id === building.id)!
    if (site.width === 3000 || site.desks === 0) return []
    const count = deskCountOf(site, floor.id)
    return planFloor(site.width, count, site.wings).desks.map(([x, y], i): [Id, Desk] => {
      const number = i + 1
      const id = `d-${key}-${number}`
      return [
        id,
        {
          id,
          number,
          name: `${floor.name}.${String(number).padStart(3, '0')}`,
          description: y < 200 || y > floor.mapDimensions.y - 200 ? 'Window' : '',
          x,
          y,
          floor,
          building,
          neighborhoodId: neighborhoodAt(key, floor, x),
          isBookable: number <= count - (site.width === 4000 ? UNBOOKABLE_DESKS : 0),
        },
      ]
    })
  }),
)

/** The second room of each floor has it, so that long texts can be tried. */
const LONG_DESCRIPTION = `Screen, whiteboard and a camera for video calls. The window faces the park.

To share your screen, take the cable from the box under the table or scan the code on the door. Sound comes from the ceiling; its volume knob is beside the light switch. The blinds close by themselves in strong sun. To open them again, hold the upper button for two seconds.

Please wipe the whiteboard, push the chairs back and take your cups to the kitchen. Report a missing cable at the reception.`

/** Every room by its id, kitchens and libraries too; `roomsOf` has those of a floor. */
export const rooms: ReadonlyMap<Id, Room> = new Map(
  floors.flatMap(({ building, floor, key }) =>
    (floor.locations.room ?? []).map((zone, i): [Id, Room] => {
      const { zoneID: id, zoneName: name, shape, isBookable = false, occupancyEnabled = false } = zone
      const number = i + 1
      const [left, right] = [shape.coordinates[0]![0]![0]!, shape.coordinates[0]![2]![0]!]
      const capacity = isBookable ? CAPACITIES[i % CAPACITIES.length]! : 0
      return [
        id,
        {
          id,
          number,
          name,
          description: isBookable ? (number === 2 ? LONG_DESCRIPTION : 'Screen') : '',
          floor,
          building,
          neighborhoodId: neighborhoodAt(key, floor, (left + right) / 2),
          isBookable,
          capacity,
          hasCalendarFeed: isBookable,
          calendarKind: i % 2 === 0 ? 'OFFICE_365' : 'INTERNAL',
          occupancyEnabled,
          workOrderEnabled: !name.startsWith('Library'),
          maxDurationTime: capacity === 2 ? 60 : null,
          leadTime: isBookable && number === IVY ? 240 : null,
        },
      ]
    }),
  ),
)

function byFloor<T extends Bookable>(places: Iterable<T>): ReadonlyMap<Id, readonly T[]> {
  const lists = new Map<Id, T[]>()
  for (const place of places) lists.set(place.floor.id, [...(lists.get(place.floor.id) ?? []), place])
  return lists
}
const desksByFloor = byFloor(desks.values())
const roomsByFloor = byFloor(rooms.values())

export const desksOf = (floorId: Id): readonly Desk[] => desksByFloor.get(floorId) ?? []
export const roomsOf = (floorId: Id): readonly Room[] => roomsByFloor.get(floorId) ?? []

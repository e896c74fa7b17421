import type { Id, XY } from '../../src/base/records/common'
import type { EdgeType } from '../../src/base/records/map'
import type { Floor, LocationBuilding } from '../../src/base/records/places'
import { ENTRANCE, SITE_PATH, sites, toCampus } from '../seed/buildings'
import { planFloor, type Box, type Point, type Way } from '../seed/floor-plan'
import { locations } from '../seed/locations'
import { walksOn, type Link, type Stop } from './ways'

/** The walkable geometry of a floor. */
interface Storey {
  floor: Floor
  building: LocationBuilding
  ways: readonly Way[]
  /** Lift doors, stair doors and the building entrance. */
  doors: readonly XY[]
  /** A route from or to a point in one of these rooms starts or ends at the room's door. */
  rooms: readonly { box: Box; door: Point }[]
  exits: readonly Stop[]
  /** Converts floor coordinates to campus map coordinates. */
  toCampus?: (spot: XY) => XY
}

const LIFTS = [1820, 1940]
const STAIRS = 2060
/** Y coordinates of the lift and stair doors (LANDING) and of the lift cabins behind them (CABIN). */
const LANDING = 1140
const CABIN = 1020

function toStorey(building: LocationBuilding, floor: Floor, isLowest: boolean): Storey {
  const { width, wings, footprint } = sites.find(({ record }) => record.id === building.id)!
  if (width === 3000) {
    const doors = sites.flatMap(site => (site.footprint ? [toCampus(site.footprint, ENTRANCE)] : []))
    return { floor, building, ways: [SITE_PATH], doors, rooms: [], exits: [], toCampus: ({ x, y }) => ({ x, y }) }
  }
  const { ways, rooms, service, exits } = planFloor(width, 0, wings)
  return {
    floor,
    building,
    ways,
    doors: [...[...LIFTS, STAIRS].map(x => ({ x, y: LANDING })), ...(isLowest ? [ENTRANCE] : [])],
    rooms: [...rooms, ...service],
    exits: isLowest ? exits.map(([x, y]) => ({ floorId: floor.id, x, y })) : [],
    ...(footprint ? { toCampus: spot => toCampus(footprint, spot) } : {}),
  }
}

export const storeys: ReadonlyMap<Id, Storey> = new Map(
  locations.flatMap(building => building.floors.map((floor, i) => [floor.id, toStorey(building, floor, i === 0)])),
)

const at = (floor: Floor, x: number, y: number): Stop => ({ floorId: floor.id, x, y })
const link = (a: Stop, b: Stop, kind: EdgeType, seconds: number): Link => ({ ends: [a, b], kind, metres: 0, seconds })

/** Lifts and stairs to the floor above. */
function linksUp(floor: Floor, above: Floor | undefined): Link[] {
  const doors = LIFTS.map(x => link(at(floor, x, LANDING), at(floor, x, CABIN), 'WaylineKind', 15))
  if (!above) return doors
  return [
    ...doors,
    ...LIFTS.map(x => link(at(floor, x, CABIN), at(above, x, CABIN), 'ElevatorWaylineKind', 4)),
    link(at(floor, STAIRS, LANDING), at(above, STAIRS, LANDING), 'StairsWaylineKind', 18),
  ]
}

/** The link from a building's main entrance to the campus map. */
function linkOut({ floors: [lowest], campusBuildingId }: LocationBuilding): Link[] {
  const site = locations.find(({ id }) => id === campusBuildingId)?.floors[0]
  const outside = lowest && storeys.get(lowest.id)?.toCampus?.(ENTRANCE)
  if (!site || !outside) return []
  return [link(at(lowest, ENTRANCE.x, ENTRANCE.y), at(site, outside.x, outside.y), 'WaylineKind', 5)]
}

const campusOf = ({ id, campusBuildingId }: LocationBuilding) => campusBuildingId ?? id
const linksBetween = new Map(
  locations.map(building => [
    building,
    building.isCampus
      ? []
      : [...building.floors.flatMap((floor, i) => linksUp(floor, building.floors[i + 1])), ...linkOut(building)],
  ]),
)
const corridors = new Map([...storeys.values()].map(({ floor, ways, doors }) => [floor, walksOn(floor, ways, doors)]))

/** All links on the campus of `start`, plus links that connect the given stops to the nearest corridors. */
export function linksAround(start: LocationBuilding, stops: readonly Stop[]): Link[] {
  const reachable = locations.filter(building => campusOf(building) === campusOf(start))
  return reachable.flatMap(building => [
    ...linksBetween.get(building)!,
    ...building.floors.flatMap(floor => {
      const here = stops.filter(({ floorId }) => floorId === floor.id)
      const { ways, doors } = storeys.get(floor.id)!
      return here.length > 0 ? walksOn(floor, ways, [...doors, ...here]) : corridors.get(floor)!
    }),
  ])
}

import type { Id, XY } from '../../base/records/common'
import type { Route, Waypoint } from '../../base/records/map'
import type { LocationDataBuilding } from '../buildings/location-data'

const WALK = 'WaylineKind'

export interface FloorReference {
  id: Id
  buildingId: Id
}

/** The leg of a route on one floor. */
export interface RouteFloor extends FloorReference {
  name: string
  /** The leg's position in the route, from 1. */
  count: number
  firstInBuilding: boolean
  lastInBuilding: boolean
  waypoints: Waypoint[]
}

export interface NormalizedPath {
  /** Metres. */
  totalDistance: number
  /** Seconds. */
  totalTime: number
  /** In walking order, across all buildings. Never empty. */
  floors: RouteFloor[]
}

export interface DirectionsPath extends NormalizedPath {
  /** In walking order. A building that is entered twice is listed twice. */
  buildings: {
    id: Id
    isCampus: boolean
    /** "latitude,longitude" */ center?: string | undefined
    floors: RouteFloor[]
  }[]
  /** The floor on which the overview is displayed. */
  overviewFloor: FloorReference
  isEmergencyExit: boolean
}

const isAt = (a: XY, b: XY) => a.x === b.x && a.y === b.y

function startAt({ x, y }: XY, [first, ...rest]: Waypoint[]): Waypoint[] {
  if (!first) throw new Error('The route has no first waypoint')
  if (isAt(first, { x, y })) return [first, ...rest]
  return [{ x, y, prevEdgeType: null, nextEdgeType: WALK }, { ...first, prevEdgeType: WALK }, ...rest]
}

function endAt({ x, y }: XY, waypoints: Waypoint[]): Waypoint[] {
  const last = waypoints.at(-1)
  if (!last) throw new Error('The route has no last waypoint')
  if (isAt(last, { x, y })) return waypoints
  return [...waypoints.slice(0, -1), { ...last, nextEdgeType: WALK }, { x, y, prevEdgeType: WALK, nextEdgeType: null }]
}

/** Whether a lift or a staircase only passes through the floor. */
function isPassedThrough({ waypoints, firstInBuilding, lastInBuilding }: Omit<RouteFloor, 'count'>): boolean {
  const [only] = waypoints
  if (!only || waypoints.length > 1 || firstInBuilding || lastInBuilding) return false
  return only.prevEdgeType === only.nextEdgeType && only.prevEdgeType !== WALK
}

/**
 * Cuts a route into legs and extends it to the exact ends, because the server starts and ends at its own waypoints.
 * Throws if the route is empty.
 */
export function normalizeDirectionsPath(route: Route, from: XY, to?: XY): NormalizedPath {
  const floors = route.buildings
    .flatMap(building =>
      building.floors.map(({ obfuscatedId, floorName, waypoints }, index) => ({
        id: obfuscatedId,
        name: floorName,
        buildingId: building.obfuscatedId,
        firstInBuilding: index === 0,
        lastInBuilding: index === building.floors.length - 1,
        waypoints,
      })),
    )
    .filter(floor => !isPassedThrough(floor))
    .map((floor, index) => ({ ...floor, count: index + 1 }))

  const [first, last] = [floors[0], floors.at(-1)]
  if (!first || !last) throw new Error('The route has no floors')
  first.waypoints = startAt(from, first.waypoints)
  if (to) last.waypoints = endAt(to, last.waypoints)
  return { totalDistance: route.totalDistance, totalTime: route.totalTravelTime, floors }
}

export type FindBuilding = (
  id: Id,
) =>
  | (Pick<LocationDataBuilding, 'isCampus' | 'center' | 'campusBuildingId'> & { floors: readonly FloorReference[] })
  | undefined

/** Groups the legs by building. The overview of a route through several buildings is on the map of their campus. */
export function annotatePathBuildings<T extends NormalizedPath>(path: T, findBuilding: FindBuilding) {
  const buildings: DirectionsPath['buildings'] = []
  for (const floor of path.floors) {
    const { isCampus = false, center } = findBuilding(floor.buildingId) ?? {}
    if (floor.firstInBuilding) buildings.push({ id: floor.buildingId, isCampus, center, floors: [] })
    buildings.at(-1)!.floors.push(floor)
  }
  const start = path.floors[0]!
  const campusId = buildings.length > 1 && findBuilding(start.buildingId)?.campusBuildingId
  const { id, buildingId } = (campusId && findBuilding(campusId)?.floors[0]) || start
  return { ...path, buildings, overviewFloor: { id, buildingId } }
}

/*
 * Answers requests for a route to a point or to the nearest exit. The query is turned into stops,
 * the links of the starting campus are searched for the fastest path, and that path is condensed
 * into buildings, floors and waypoints. A bad end point and an unreachable target both surface as
 * null and end in the same 404 reply.
 */
import type { FastifyInstance } from 'fastify'
import type { EdgeType, Route } from '../../src/base/records/map'
import { linksAround, storeys } from './network'
import { shortestPath, type Path } from './shortest-path'
import type { Stop } from './ways'

interface OfRoute {
  Querystring: Record<string, string | undefined>
}

/** Reads the start or end point from the query. A point inside a room is moved to the room's door. */
function stopOf(query: OfRoute['Querystring'], end: 'from' | 'to'): Stop | null {
  // A missing coordinate becomes NaN and is rejected below.
  const [x, y] = [Number(query[`${end}_x`]), Number(query[`${end}_y`])]
  const storey = storeys.get(query[`${end}_floor_id`] ?? '')
  if (!storey || Number.isNaN(x) || Number.isNaN(y)) return null
  // The comparisons are strict, so a point exactly on a wall is not in the room and stays where it
  // is.
  const room = storey.rooms.find(({ box: [left, top, w, h] }) => x > left && x < left + w && y > top && y < top + h)
  return { floorId: storey.floor.id, x: room?.door[0] ?? x, y: room?.door[1] ?? y }
}

/** Groups a path by building and floor in travel order, and drops waypoints in the middle of a straight segment. */
function toRoute({ stops, links }: Path): Route {
  // Rounds the sum, not the single links, so rounding errors do not add up.
  const total = (member: 'metres' | 'seconds') => Math.round(links.reduce((sum, link) => sum + link[member], 0))
  const route: Route = { totalDistance: total('metres'), totalTravelTime: total('seconds'), buildings: [] }
  stops.forEach((stop, i) => {
    const [before, after] = [stops[i - 1], stops[i + 1]]
    // `links[i - 1]` leads to this stop and `links[i]` leaves it; at the ends of the path one of
    // them is null.
    const [prevEdgeType, nextEdgeType] = [links[i - 1]?.kind ?? null, links[i]?.kind ?? null]
    const walksOn = [before, after].every(next => next?.floorId === stop.floorId) && prevEdgeType === nextEdgeType
    // Equal products mean that both segments have the same slope. From 1150,350 over 3000,350 to
    // 3000,2050 they are 1850 * 1700 and 0 * 0, so this corner stays. The first and last stop and
    // those at a floor change never get here, as `walksOn` is false for them.
    if (walksOn && (stop.x - before!.x) * (after!.y - stop.y) === (stop.y - before!.y) * (after!.x - stop.x)) return

    const { building, floor, toCampus } = storeys.get(stop.floorId)!
    // Only the latest entry is compared, so a building that is entered again later gets a second
    // entry and travel order is kept.
    if (route.buildings.at(-1)?.obfuscatedId !== building.id)
      route.buildings.push({ obfuscatedId: building.id, floors: [] })
    const { floors } = route.buildings.at(-1)!
    if (floors.at(-1)?.obfuscatedId !== floor.id)
      floors.push({ floorName: floor.name, obfuscatedId: floor.id, waypoints: [] })
    const campus = toCampus ? { campus: toCampus(stop) } : {}
    floors.at(-1)!.waypoints.push({ x: stop.x, y: stop.y, prevEdgeType, nextEdgeType, ...campus })
  })
  return route
}

function findRoute(from: Stop | null, targets: readonly Stop[], without?: EdgeType): Route | null {
  if (!from) return null
  // The links cover only the campus of `from`, so a target elsewhere stays unreachable and gives
  // null.
  const links = linksAround(storeys.get(from.floorId)!.building, [from, ...targets])
  const path = shortestPath(
    links.filter(({ kind }) => kind !== without),
    from,
    targets,
  )
  return path && toRoute(path)
}

const NO_ROUTE = { code: 5 }

/** Endpoints for directions within and between buildings. */
export function directions(app: FastifyInstance) {
  app.get<OfRoute>('/v1/directions/path', ({ query }, reply) => {
    const to = stopOf(query, 'to')
    // Only the exact value 100 rules out stairs; anything else allows both stairs and lifts.
    const isStepFree = query.accessibility === '100'
    const route = to && findRoute(stopOf(query, 'from'), [to], isStepFree ? 'StairsWaylineKind' : undefined)
    return route ?? reply.code(404).send(NO_ROUTE)
  })

  app.get<OfRoute>('/v1/directions/exit', ({ query }, reply) => {
    const from = stopOf(query, 'from')
    // Offers the exits of all floors as targets, and the search picks the one reached soonest.
    const exits = from ? storeys.get(from.floorId)!.building.floors.flatMap(({ id }) => storeys.get(id)!.exits) : []
    // Emergency routes must not use lifts.
    return findRoute(from, exits, 'ElevatorWaylineKind') ?? reply.code(404).send(NO_ROUTE)
  })
}

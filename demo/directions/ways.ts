import type { Id, XY } from '../../src/base/records/common'
import type { EdgeType } from '../../src/base/records/map'
import type { Floor } from '../../src/base/records/places'
import type { Way } from '../seed/floor-plan'

export interface Stop extends XY {
  floorId: Id
}

/** An undirected edge of the routing graph. */
export interface Link {
  ends: readonly [Stop, Stop]
  kind: EdgeType
  metres: number
  seconds: number
}

const METRES_PER_SECOND = 1.3
const METRES_PER_FOOT = 0.3048

const gap = (a: XY, b: XY) => Math.hypot(a.x - b.x, a.y - b.y)
const between = (value: number, a: number, b: number) => Math.max(Math.min(a, b), Math.min(Math.max(a, b), value))
/** The point on a corridor that is nearest to the given point. */
const nearest = ([[x1, y1], [x2, y2]]: Way, { x, y }: XY): XY => ({ x: between(x, x1, x2), y: between(y, y1, y2) })

/** Splits the corridors of a floor into links at their crossings, and connects each stop to the nearest corridor. */
export function walksOn({ id, marker_scaling_factor }: Floor, ways: readonly Way[], stops: readonly XY[]): Link[] {
  const links: Link[] = []
  const walk = (a: XY, b: XY) => {
    const metres = gap(a, b) * marker_scaling_factor * METRES_PER_FOOT
    const ends = [
      { floorId: id, x: a.x, y: a.y },
      { floorId: id, x: b.x, y: b.y },
    ] as const
    if (metres > 0) links.push({ ends, kind: 'WaylineKind', metres, seconds: metres / METRES_PER_SECOND })
  }
  const spots = ways.map(way =>
    ways
      .map(other => ({ other, spot: nearest(way, { x: other[0][0], y: other[0][1] }) }))
      .filter(({ other, spot }) => gap(spot, nearest(other, spot)) === 0)
      .map(({ spot }) => spot),
  )
  for (const stop of stops) {
    const steps = ways.map(way => gap(stop, nearest(way, stop)))
    const closest = steps.indexOf(Math.min(...steps))
    const spot = nearest(ways[closest]!, stop)
    spots[closest]!.push(spot)
    walk(stop, spot)
  }
  for (const line of spots) {
    line.sort((a, b) => a.x - b.x || a.y - b.y)
    line.forEach((spot, i) => i > 0 && walk(line[i - 1]!, spot))
  }
  return links
}

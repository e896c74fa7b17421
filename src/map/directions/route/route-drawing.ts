import type { XY } from '../../../base/records/common'
import type { EdgeType } from '../../../base/records/map'
import { arcControlPoint } from '../../../base/utils/geo-utils'
import { toFloorPixel } from '../../../data/buildings/floor-coordinates'
import type { Floor } from '../../../data/buildings/location-data'
import type { DirectionsPath, RouteFloor } from '../../../data/directions/directions-path'

/** On the campus map, the part of the route that lies inside a building. It is drawn as a curve. */
export interface Hop {
  start: XY
  end: XY
  controlPoint: XY
}

export interface StepMarker {
  at: XY
  step: 'previous' | 'next' | 'arrived'
  kind: 'pin' | 'stairs' | 'elevator' | 'enter' | 'exit' | 'evac'
  /** The leg to which the marker leads. */
  target?: RouteFloor
}

/** On which side of its point a step marker stands, and whether it extends up or down from there. */
export type SidePlacement = ['left' | 'right', 'up' | 'down']

/** What is drawn on one floor. */
export interface RouteDrawing {
  line: XY[]
  hops: Hop[]
  pathStart?: XY | undefined
  pathEndPin?: XY | undefined
  /** Where the route leaves the floor. */
  pathEndDot?: XY | undefined
  steps: StepMarker[]
}

const isOnCampus = ({ buildings }: DirectionsPath, { buildingId }: Pick<RouteFloor, 'buildingId'>) =>
  buildings.some(({ id, isCampus }) => isCampus && id === buildingId)

/** Each curve bulges towards its building's centre. A building without campus points has none. */
export function getBuildingHops(path: DirectionsPath, campus: Pick<Floor, 'buildingId' | 'pixelToLatLng'>): Hop[] {
  return path.buildings.flatMap(({ id, floors, center }) => {
    const points = floors.flatMap(({ waypoints }) => waypoints.flatMap(waypoint => waypoint.campus ?? []))
    const [start, end] = [points[0], points.at(-1)]
    if (id === campus.buildingId || !start || !end) return []
    const [lat = 0, lng = 0] = center?.split(',').map(Number) ?? []
    return { start, end, controlPoint: arcControlPoint(start, end, toFloorPixel(campus.pixelToLatLng, { lat, lng })) }
  })
}

export function drawOverview(path: DirectionsPath, leg: RouteFloor | undefined, hops: Hop[]): RouteDrawing {
  const drawing: RouteDrawing = { line: [], hops, pathStart: hops[0]?.start, pathEndPin: hops.at(-1)?.end, steps: [] }
  if (!leg || leg.waypoints.length < 2) return drawing
  const line = (drawing.line = leg.waypoints)
  if (!hops.length || leg.count === 1) drawing.pathStart = line[0]
  if (!isOnCampus(path, leg) && path.floors.length > 1) drawing.pathEndDot = line.at(-1)
  else if (!hops.length || leg.count === path.floors.length) drawing.pathEndPin = line.at(-1)
  return drawing
}

const climbBy = (edge: EdgeType | null) => (edge === 'ElevatorWaylineKind' ? 'elevator' : 'stairs')

/** One leg while navigating, with markers that lead to the legs before and after it. */
export function drawLeg(path: DirectionsPath, leg: RouteFloor | undefined): RouteDrawing {
  if (!leg || leg.waypoints.length < 2) return { line: [], hops: [], steps: [] }
  const [start, end] = [leg.waypoints[0]!, leg.waypoints.at(-1)!]
  const [previous, next] = [path.floors[leg.count - 2], path.floors[leg.count]]
  const steps: StepMarker[] = []
  if (previous) {
    const door = isOnCampus(path, previous) ? 'enter' : 'exit'
    const kind = leg.firstInBuilding ? door : climbBy(start.prevEdgeType)
    steps.push({ at: start, step: 'previous', kind, target: previous })
  }
  if (next) {
    const door = isOnCampus(path, next) ? 'exit' : 'enter'
    steps.push({ at: end, step: 'next', kind: leg.lastInBuilding ? door : climbBy(end.nextEdgeType), target: next })
  } else steps.push({ at: end, step: 'arrived', kind: path.isEmergencyExit ? 'evac' : 'pin' })
  return { line: leg.waypoints, hops: [], pathStart: previous ? undefined : start, steps }
}

/** Whether a line is much wider than it is high. */
export function isFlat(line: readonly XY[]): boolean {
  const extent = (axis: 'x' | 'y') => {
    const values = line.map(point => point[axis])
    return Math.max(...values) - Math.min(...values)
  }
  return extent('x') > 4 * extent('y')
}

/** Where a step marker beside its point stands clear of the line's last stretch and of the other marker. */
export function getSidePlacement(line: readonly XY[], step: StepMarker['step']): SidePlacement {
  const [start, end] = [line[0]!, line.at(-1)!]
  const isStart = step === 'previous'
  const before = line.filter(({ x }) => x !== end.x).at(-1)
  const comesFromRight = before !== undefined && before.x > end.x
  return [isStart === comesFromRight ? 'right' : 'left', isStart === start.y <= end.y ? 'down' : 'up']
}

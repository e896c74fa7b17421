import type { XY } from '../records/common'

/** The corners of a square around a point, clockwise from the top left. */
export function getSquareAroundPoint({ x, y }: XY, width: number): [x: number, y: number][] {
  const half = width / 2
  return [
    [x - half, y - half],
    [x + half, y - half],
    [x + half, y + half],
    [x - half, y + half],
  ]
}

/**
 * The control point of a curve from `a` to `b`: perpendicular to their midpoint at half their distance, on the side
 * closer to `reference`.
 */
export function arcControlPoint(a: XY, b: XY, reference?: XY): XY {
  const [dx, dy] = [(b.x - a.x) / 2, (b.y - a.y) / 2]
  const offset = dy ? { x: Math.abs(dy), y: -Math.sign(dy) * dx } : { x: 0, y: Math.abs(dx) }
  const beside = (side: 1 | -1) => ({ x: a.x + dx + side * offset.x, y: a.y + dy + side * offset.y })
  const distance = ({ x, y }: XY) => (reference ? Math.hypot(x - reference.x, y - reference.y) : 0)
  return distance(beside(-1)) < distance(beside(1)) ? beside(-1) : beside(1)
}

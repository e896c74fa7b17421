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

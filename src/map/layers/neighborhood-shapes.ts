import type { Neighborhood } from '../../base/records/map'
import { getSquareAroundPoint } from '../../base/utils/geo-utils'

type Point = [x: number, y: number]
type Item = Neighborhood['items'][number]

/** Parses "x1,y1,x2,y2,…". A rectangle is the box around its points. */
function toRing(list: string | null, isRectangle: boolean): Point[] {
  const numbers = (list ?? '').split(',').map(parseFloat)
  if (numbers.some(Number.isNaN)) return []
  const [xs, ys] = [numbers.filter((_, i) => i % 2 === 0), numbers.filter((_, i) => i % 2 === 1)]
  if (!isRectangle && ys.length !== 2) return ys.map((y, i) => [xs[i]!, y])
  const [left, top, right, bottom] = [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)]
  return [
    [left, top],
    [right, top],
    [right, bottom],
    [left, bottom],
  ]
}

/** Twice the area; positive for a clockwise ring. */
const signedArea = (ring: readonly Point[]) =>
  ring.reduce((sum, [x, y], i) => sum + ring.at(i - 1)![0] * y - x * ring.at(i - 1)![1], 0)

/** Keeps the part of a ring where `depth`, the distance from a straight line, is not negative. */
function cut(ring: readonly Point[], depth: (point: Point) => number): Point[] {
  return ring.flatMap((to, i) => {
    const from = ring.at(i - 1)!
    const share = depth(from) / (depth(from) - depth(to))
    const crossing: Point = [from[0] + share * (to[0] - from[0]), from[1] + share * (to[1] - from[1])]
    return [...(depth(from) * depth(to) < 0 ? [crossing] : []), ...(depth(to) >= 0 ? [to] : [])]
  })
}

/** The square around a desk, reduced to the part inside the desk's image map if the two overlap. */
function getDeskRing(desk: Item & { type: 'desk' }, half: number): Point[] {
  const sides: ((point: Point) => number)[] = [
    ([x]) => x - desk.x + half,
    ([x]) => desk.x + half - x,
    ([, y]) => y - desk.y + half,
    ([, y]) => desk.y + half - y,
  ]
  const overlap = sides.reduce(cut, toRing(desk.imagemap, false))
  return Math.abs(signedArea(overlap)) > 1 ? overlap : getSquareAroundPoint(desk, 2 * half)
}

/** The outlines of a neighborhood's rooms and desks. All run clockwise, so that overlaps leave no holes in one path. */
export function getNeighborhoodRings(items: readonly Item[], feetPerPixel: number) {
  const half = 60 * Math.abs(1 - feetPerPixel)
  const clockwise = (rings: Point[][]) =>
    rings.filter(signedArea).map(ring => (signedArea(ring) > 0 ? ring : ring.reverse()))
  return {
    rooms: clockwise(items.map(item => (item.type === 'room' ? toRing(item.polygon, item.shape === 'rect') : []))),
    desks: clockwise(items.map(item => (item.type === 'room' ? [] : getDeskRing(item, half)))),
  }
}

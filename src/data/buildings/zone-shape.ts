/*
 * Tests points against a polygon and picks one near its centre of area. If the centroid misses the
 * shape, the search moves outward in rings scaled to the outline's width and height, and the first
 * hit wins.
 */
import { booleanPointInPolygon } from '@turf/boolean-point-in-polygon'
import type { Polygon, XY } from '../../base/records/common'

const RINGS = 10
const DIRECTIONS = 8

export const isInside = ({ x, y }: XY, shape: Polygon): boolean => booleanPointInPolygon([x, y], shape)

/** A point inside the shape near its centroid. The centroid itself may lie outside, as in a U shape. */
export function nearCenterOnPolygon(shape: Polygon): XY {
  const outline = shape.coordinates[0] as [number, number][]
  const center = centerOfArea(outline)
  if (isInside(center, shape)) return center
  const extent = (axis: 0 | 1) => {
    const values = outline.map(point => point[axis])
    return Math.max(...values) - Math.min(...values)
  }
  const step = { x: extent(0) / RINGS, y: extent(1) / RINGS }
  // For the U in the tests the centroid is (15, 13.571) and the step is 3 both ways: ring 1 stays
  // in the gap, ring 2 hits at x = 15 + 2 * 3 = 21.
  for (let ring = 1; ring <= RINGS; ring++) {
    for (let direction = 0; direction < DIRECTIONS; direction++) {
      const angle = (2 * Math.PI * direction) / DIRECTIONS
      const point = { x: center.x + Math.cos(angle) * step.x * ring, y: center.y + Math.sin(angle) * step.y * ring }
      if (isInside(point, shape)) return point
    }
  }
  return center
}

function centerOfArea(outline: [number, number][]): XY {
  const [originX, originY] = outline[0]!
  let [area, x, y] = [0, 0, 0]
  outline.forEach(([x1, y1], i) => {
    const [x2, y2] = outline[(i + 1) % outline.length]!
    // Twice the signed area of the triangle between the first point and this edge. The sign
    // cancels in the final division, so either winding works.
    const part = (x1 - originX) * (y2 - originY) - (x2 - originX) * (y1 - originY)
    area += part
    x += part * (x1 + x2 - 2 * originX)
    y += part * (y1 + y2 - 2 * originY)
  })
  return area ? { x: originX + x / (3 * area), y: originY + y / (3 * area) } : { x: originX, y: originY }
}

/*
 * Checks on which side of a line the curve bends, with and without a reference point.
 */
import { expect, test } from 'vitest'
import type { XY } from '../records/common'
import { arcControlPoint } from './geo-utils'

type Point = [x: number, y: number]
const xy = ([x, y]: Point): XY => ({ x, y })

// From (0,0) to (4,2) the midpoint is (2,1) and the offset (1,-2), giving (3,-1). The reference
// (0,9) is closer to the other side, (1,3).
test.each<[a: Point, b: Point, reference: Point | undefined, bend: Point]>([
  [[0, 0], [2, 0], undefined, [1, 1]],
  [
    [0, 0],
    [2, 0],
    [1, -5],
    [1, -1],
  ],
  [[0, 0], [0, 2], undefined, [1, 1]],
  [
    [0, 0],
    [0, 2],
    [-3, 1],
    [-1, 1],
  ],
  [[0, 0], [4, 2], undefined, [3, -1]],
  [
    [4, 2],
    [0, 0],
    [0, 9],
    [1, 3],
  ],
])('a curve from %j to %j with reference %j has its control point at %j', (a, b, reference, bend) => {
  expect(arcControlPoint(xy(a), xy(b), reference && xy(reference))).toEqual(xy(bend))
})

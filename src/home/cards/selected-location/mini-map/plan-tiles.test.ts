/*
 * Checks the tile and centring arithmetic at a scale of 0.25, where a tile of 512 screen pixels
 * covers 2048 floor plan pixels.
 */
import { expect, test } from 'vitest'
import { keepPlanInView, visibleTiles } from './plan-tiles'

test.each([
  ['inside one tile', 1024, 1024, 358, '0_0'],
  ['on a corner of four tiles', 2048, 2048, 358, '0_0 1_0 0_1 1_1'],
  ["at the plan's origin", 0, -50, 1040, '0_0 1_0'],
  ["at the plan's far corner", 4096, 3000, 1040, '0_1 1_1'],
  ['outside the plan', 9000, 100, 358, ''],
])('returns only the visible tiles for a view %s', (_, x, y, width, expected) => {
  const tiles = visibleTiles({ x, y }, { x: 4096, y: 3000 }, { x: width, y: 120 })
  expect(tiles.map(tile => `${tile.x}_${tile.y}`).join(' ')).toBe(expected)
})

// A 448-pixel view reaches (224 - 24) / 0.25 = 800 plan pixels to each side, hence the limits 800
// and 4000 - 800 = 3200.
test.each([
  ['in the middle stays in the centre', 1500, 448, 1500],
  ['near the left edge moves the view inwards', 100, 448, 800],
  ['near the right edge moves the view inwards', 3900, 448, 3200],
  ['on a plan narrower than the view centres the plan', 100, 1200, 2000],
])('keepPlanInView: a point %s', (_, x, viewWidth, expected) => {
  expect(keepPlanInView(x, 4000, viewWidth)).toBe(expected)
})

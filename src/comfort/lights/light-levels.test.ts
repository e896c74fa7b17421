/*
 * Tests how a reported brightness is matched to the levels a switch offers, whatever their order.
 */
import { expect, test } from 'vitest'
import type { Lighting } from '../../base/records/comfort'
import { getNearestLevel } from './light-levels'

const off = { id: 0, name: 'Off' }
const none = undefined

// 50.9 is truncated to 50, and 120 exceeds every dimmer level, so nothing matches. With the steps
// 1 and 3, 50 percent maps to the absent step 2 and gives none.
test.each<{ type: Lighting['type']; ids: number[]; reported: (number | undefined)[]; shown: (number | undefined)[] }>([
  {
    type: 'dim',
    ids: [100, 75, 50],
    reported: [0, 20, 50.9, 60, 75, 120, none],
    shown: [0, 50, 50, 75, 75, none, none],
  },
  { type: 'dim', ids: [50, 75, 100], reported: [20, 60, 75, 76], shown: [50, 75, 75, 100] },
  { type: 'lmh', ids: [1, 2, 3], reported: [0, 2, 10, 33, 65, 66], shown: [0, 2, 1, 2, 2, 3] },
  { type: 'lmh', ids: [1, 3], reported: [50], shown: [none] },
])('maps reported values to the nearest level of a $type switch with $ids', ({ type, ids, reported, shown }) => {
  const onLevels = ids.map(id => ({ id, name: `level ${id}` }))
  expect(reported.map(value => getNearestLevel(type, onLevels, off, value)?.id)).toEqual(shown)
})

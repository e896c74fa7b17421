/*
 * Checks the outlines of desks and rooms, including how a desk's image map is clipped to its
 * square and what happens when the map is unusable.
 */
import { expect, test } from 'vitest'
import { getNeighborhoodRings } from './neighborhood-shapes'

/**
 * Sorting makes the comparison independent of the ring's first corner and direction.
 */
const corners = (ring: number[][] = []) => ring.map(String).sort()
/**
 * At 0.1 feet per pixel, half a side is 60 × 0.9 = 54, so a desk at 100 reaches from 46 to 154.
 */
const square = ['46,46', '46,154', '154,46', '154,154']

test.each([
  ['no image map', null, square],
  ['an image map outside its square', '500,500,600,600', square],
  ['a malformed image map', 'a,b', square],
  ['a rectangle over its right half', '100,0,300,300', ['100,46', '100,154', '154,46', '154,154']],
  ['a triangle inside its square', '50,50,50,90,90,50', ['50,50', '50,90', '90,50']],
])('computes the outline of a desk with %s', (_, imagemap, expected) => {
  const { desks } = getNeighborhoodRings([{ type: 'desk', x: 100, y: 100, imagemap }], 0.1)
  expect(corners(desks[0])).toEqual(expected.sort())
})

test('rooms run clockwise whichever way they are given, so that overlapping rooms leave no hole', () => {
  const room = (polygon: string) => ({ type: 'room', shape: 'poly', polygon }) as const
  const { rooms } = getNeighborhoodRings([room('0,0,9,0,9,9'), room('9,9,9,0,0,0'), room('')], 0.1)
  // The second room is reversed to match the first. The empty polygon has no area and is dropped.
  expect(rooms.map(String)).toEqual(['0,0,9,0,9,9', '0,0,9,0,9,9'])
})

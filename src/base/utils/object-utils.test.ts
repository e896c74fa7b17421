/*
 * Checks colliding keys: "Floor" stores 1, then "FLOOR" overwrites it with 3.
 */
import { expect, test } from 'vitest'
import { transformKeys } from './object-utils'

test('transformKeys keeps the later value when two keys collide', () => {
  expect(transformKeys({ Floor: 1, zone: 2, FLOOR: 3 }, key => key.toLowerCase())).toEqual({ floor: 3, zone: 2 })
})

/*
 * Checks how a booking status and a sensor's occupancy combine into the look of a desk or room,
 * and which band a temperature falls in. Occupancy passes through `getOccupancyOnDay` before the
 * look is chosen, so each row covers the effect of the day as well as the precedence between
 * booking and sensor.
 */
import { expect, test } from 'vitest'
import { getDeskLook, getOccupancyOnDay, getRoomLook } from './looks'
import { getTempRange, TEMPERATURE_BANDS } from './temperature-bands'

// Use detected today overrides free time, but not 'reserved' or 'busy'. Without a status the
// occupancy itself becomes the look, with 'disabled' drawn as 'unknown'.
test.each([
  ['free', 'unoccupied', 'today', false, 'free'],
  ['free', 'occupied', 'today', false, 'occupied'],
  ['free', 'occupied', 'another day', false, 'free'],
  ['partial-availability', 'recently-occupied', 'today', true, 'recently-occupied'],
  ['partial-availability', 'disabled', 'today', false, 'partial-availability'],
  ['partial-availability', 'disabled', 'today', true, 'partly-reserved'],
  ['reserved', 'occupied', 'today', true, 'reserved'],
  ['busy', 'unoccupied', 'today', false, 'busy'],
  [undefined, 'occupied', 'another day', false, 'unoccupied'],
  [undefined, 'unknown', 'another day', false, 'unknown'],
  [undefined, 'disabled', 'today', false, 'unknown'],
] as const)('a desk that is %s and %s, %s, own booking %s, is drawn as %s', (status, occupancy, day, isMine, look) => {
  expect(getDeskLook(status, getOccupancyOnDay(occupancy, day === 'today'), isMine)).toBe(look)
})

// Unlike a desk, a free room stays 'free' while its sensor reports use. An own booking turns even
// 'busy' into 'reserved', and a room with neither status nor working sensor has no look.
test.each([
  ['free', 'occupied', 'today', false, 'free'],
  ['full', 'unoccupied', 'today', false, 'busy'],
  ['busy', 'disabled', 'today', true, 'reserved'],
  ['partial-availability', 'disabled', 'today', true, 'partly-reserved'],
  [undefined, 'recently-occupied', 'today', false, 'occupied'],
  [undefined, 'occupied', 'another day', false, 'unoccupied'],
  [undefined, 'disabled', 'another day', false, undefined],
] as const)('a room that is %s and %s, %s, own booking %s, is drawn as %s', (status, occupancy, day, isMine, look) => {
  expect(getRoomLook(status, getOccupancyOnDay(occupancy, day === 'today'), isMine)).toBe(look)
})

// Upper limits are inclusive: 68 is in band 0, 68.01 in band 1. Index -1 reads undefined from the
// array, the expected result without a reading.
test.each([
  [68, 0],
  [68.01, 1],
  [71.33, 1],
  [78, 3],
  [78.5, 4],
  [0, -1],
  [undefined, -1],
])('%s °F falls in band %i', (fahrenheit, band) => {
  expect(getTempRange(fahrenheit)).toBe(TEMPERATURE_BANDS[band])
})

/*
 * Checks how a raw report becomes a fix, when a fix counts as in range or as lying on a plan, and
 * that a stopped scan stores nothing more. Only the scan test needs a Pinia store and a fake
 * phone.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { installPhone, type Phone } from '../../base/phone'
import { isInRange, positionOnPlan } from './fix-rules'
import { startScan, toBeaconFix } from './locators'
import { useSuggestedCoordinates } from './suggested-coordinates-store'

/** Pixel (x, y) lies at latitude 1 + x and longitude 1 + y. */
const plan = {
  mapDimensions: { x: 100, y: 100 },
  pixelToLatLng: [
    [1, 0],
    [0, 1],
    [1, 1],
  ],
}

// Pixel 0.6 is rounded to 1, while 0 and 100, the plan's full width, give no position.
test.each([
  [0, undefined],
  [0.6, { x: 1, y: 50 }],
  [99, { x: 99, y: 50 }],
  [100, undefined],
])('a fix at x = %d has the position %j', (x, expected) => {
  expect(positionOnPlan(plan, { lat: 1 + x, lng: 51 })).toEqual(expected)
})

// Each provider is judged by its own values: 5 passes for INFSOFT except on Android, SIGNIFY
// passes on its accuracy level even without a position, and POINTR accepts 3 but not 2.
test.each([
  ['INFSOFT', { accuracyInMeters: 5 }, {}, true],
  ['INFSOFT', { accuracyInMeters: 5 }, { isAndroid: true }, false],
  ['INFSOFT', { accuracyInMeters: -1 }, { isAndroid: true }, true],
  ['INFSOFT', { accuracyInMeters: null }, {}, false],
  ['SIGNIFY', { accuracyLevel: 'MEDIUM' }, { hasPosition: false }, true],
  ['SIGNIFY', { accuracyLevel: 'LOW' }, {}, false],
  ['POINTR', { accuracyInMeters: 3 }, {}, true],
  ['POINTR', { accuracyInMeters: 2 }, {}, false],
])('isInRange for the %s fix %j with %j returns %s', (provider, fix, facts, expected) => {
  expect(isInRange(fix, { provider, hasPosition: true, isAndroid: false, ...facts })).toBe(expected)
})

test('reads a report from bytes, and ignores malformed bytes', () => {
  const bytes = (text: string) => Uint8Array.from(text, letter => letter.charCodeAt(0)).buffer
  // POINTR's `type` ends up in `accuracyInMeters` (3) and its `accuracy` in `accuracyLevel` (7).
  const report = '{"latitude":1,"longitude":2,"level":4,"type":3,"accuracy":7}'
  const fix = { coords: { lat: 1, lng: 2 }, level: 4, accuracyInMeters: 3, accuracyLevel: 7 }
  expect([toBeaconFix('POINTR', bytes(report)), toBeaconFix('POINTR', bytes('{'))]).toEqual([fix, undefined])
})

test('clears the fix when the scan stops, and ignores later reports', () => {
  setActivePinia(createPinia())
  let onReport = (_: unknown) => {}
  const POINTR = { start: (_: unknown, listener: typeof onReport) => (onReport = listener), stop() {} }
  installPhone({ locators: { POINTR } } as unknown as Phone)
  const stop = startScan({ provider: 'POINTR', apiKey: 'key' })
  onReport({ latitude: 1, longitude: 2 })
  expect(useSuggestedCoordinates().fix).toBeDefined()
  stop()
  // The locator's callback can still be called after the stop, so `startScan` has to drop this
  // report itself.
  onReport({ latitude: 1, longitude: 2 })
  expect(useSuggestedCoordinates().fix).toBeUndefined()
})

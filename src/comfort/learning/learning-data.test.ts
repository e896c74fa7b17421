/*
 * Tests the path of the learned preferences from the server's reply to the plot. Generated curves
 * go through the lookup by time of day and the check for unlearned zones, then through the plot's
 * scaling. The last test runs the real parser against a fake server.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import type { PreferenceCurve } from '../../base/records/comfort'
import { DAY, HOUR } from '../../base/time/time-zone'
import { bandOf, boundsOfDay, requestPoints, toScale } from './day-plot'
import { calculateBounds, fetchLearningData, isAllDefault } from './learning-data'

/**
 * Sample `i` has the temperature 60 + i / 4, so an expected value reveals which index was read.
 */
const samples = (count: number) =>
  Array.from({ length: count }, (_, i): [number, number] => [(i * DAY) / count, 60 + i / 4])
const curve = (more: Partial<PreferenceCurve> = {}): PreferenceCurve => ({
  low: samples(96),
  high: samples(24),
  defaults: [],
  requests: { toohot: [], toocold: [], none: [] },
  ...more,
})

test('samples each curve at its own resolution, and returns no bounds for times without learned data', () => {
  // 8.12 h falls on index 32 of 96 samples (60 + 8 = 68), but on index 8 of 24 (60 + 2 = 62).
  expect(calculateBounds(curve(), 8.12 * HOUR)).toEqual({ low: 68, high: 62 })
  // The end of the day would give index 96 or 24, one past the last sample, so the lookup clamps
  // to 95 and 23.
  expect(calculateBounds(curve(), DAY)).toEqual({ low: 83.75, high: 65.75 })
  const night = curve({ defaults: [[0, 6 * HOUR]] })
  expect([0, 6 * HOUR, 6 * HOUR + 1].map(time => calculateBounds(night, time) !== null)).toEqual([false, false, true])
  expect(calculateBounds(undefined, 0)).toBeNull()
})

// With 96 samples the last one is at 23:45, so a default period that ends there already covers the
// day. Two periods never count, even if they join up.
test.each([
  [[], false],
  [[[0, DAY]], true],
  [[[0, DAY - HOUR / 4]], true],
  [[[0, 6 * HOUR]], false],
  [
    [
      [0, 6 * HOUR],
      [6 * HOUR, DAY],
    ],
    false,
  ],
] as [PreferenceCurve['defaults'], boolean][])('isAllDefault for the default periods %j is %s', (defaults, all) => {
  expect(isAllDefault(curve({ defaults }))).toBe(all)
})

test('clamps points and the band to the scale of the plot', () => {
  expect([50, 55, 72.5, 90, 95].map(toScale)).toEqual([0, 0, 50, 100, 100])
  const request = (temp: number) => ({ temp, time: 6 * HOUR, date: 'Dec 20' })
  // The vote in the third of three buckets gets the opacity 1 - 2 / 3 and comes first, so that the
  // newest is drawn over it.
  const points = requestPoints(
    curve({ requests: { toohot: [[request(95)], [], [request(50)]], toocold: [], none: [] } }),
  )
  expect(points).toEqual([
    expect.objectContaining({ kind: 'toohot', x: 25, y: 100, opacity: 1 - 2 / 3 }),
    expect.objectContaining({ kind: 'toohot', x: 25, y: 0, opacity: 1 }),
  ])
  const flat = curve({ low: [[0, 50]], high: [[0, 95]] })
  expect(bandOf(flat)).toBe('0.00,0.00 100.00,0.00 100.00,100.00 0.00,100.00')
  // The only sample is at midnight, outside 8–19 h, so all samples are used. These bounds are not
  // clamped to the scale.
  expect(boundsOfDay(flat, 8 * HOUR, 19 * HOUR)).toEqual({ low: 50, high: 95 })
})

test('skips malformed votes and curves, and rejects an empty response', async () => {
  const good = { temp: 75, time: HOUR, date: 'Dec 20' }
  // An empty curve invalidates the whole user part, whereas a malformed vote is dropped on its
  // own.
  const { replies } = fakeServer({
    'GET /building/hq/temp_prefs/id:za%2F1/?user=1': {
      zone: { low: [[0, 68]], high: [[0, 74]], requests: { toohot: [[good, { temp: 'warm' }]] } },
      user: { low: [], high: [] },
    },
  })
  expect(await fetchLearningData('hq', 'za/1')).toEqual({
    zone: { low: [[0, 68]], high: [[0, 74]], defaults: [], requests: { toohot: [[good]] } },
    user: undefined,
  })
  replies['GET /building/hq/temp_prefs/id:za%2F1/?user=1'] = ''
  await expect(fetchLearningData('hq', 'za/1')).rejects.toThrow()
})

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { emit } from '../../base/events'
import type { ZoneStatus } from '../../data/status/zone-status'
import { useHeldStatus } from './use-held-status'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/** Second by second: what comes in, and what shows then. */
type Moment = [second: number, comes: string | null | undefined, shown: string | undefined]

test.each<[string, ...Moment[]]>([
  [
    'each message can be read',
    [0, 'toohot', 'toohot'],
    [2, 'pre-coldblast', 'toohot'],
    [5, null, 'pre-coldblast'],
    [6, 'default', 'pre-coldblast'],
    [10, null, 'default'],
    [11, 'toocold', 'toocold'],
  ],
  ['three in a row', [0, 'a', 'a'], [1, 'b', 'a'], [2, 'c', 'a'], [5, null, 'b'], [9, null, 'b'], [10, null, 'c']],
  ['a reply without a status', [0, 'a', 'a'], [1, 'b', 'a'], [2, undefined, undefined], [3, 'c', 'c'], [5, null, 'b']],
  [
    'what the user does shows at once',
    [0, 'coldblast', 'coldblast'],
    [1, 'later', 'coldblast'],
    [2, 'tap', 'tap'],
    [6, null, 'tap'],
  ],
  ['so does its failure', [0, 'tap', 'tap'], [1, 'error', 'error'], [2, 'default', 'error'], [6, null, 'default']],
])('%s', (_, ...moments) => {
  const status = shallowRef<Partial<ZoneStatus>>({})
  const scope = effectScope()
  const shown = scope.run(() => useHeldStatus(() => status.value))!
  const start = performance.now()
  for (const [second, comes, expected] of moments) {
    vi.advanceTimersByTime(start + second * 1000 - performance.now())
    // The device's clock is set right meanwhile.
    vi.setSystemTime(Date.now() - 3600000)
    if (comes === 'tap') emit('userRequest.made', { requestType: 'air' })
    if (comes !== null) status.value = comes ? { statusDisplayKey: comes } : {}
    expect([second, shown.value.statusDisplayKey]).toEqual([second, expected])
  }
  scope.stop()
  expect(vi.getTimerCount()).toBe(0)
})

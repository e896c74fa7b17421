/*
 * Runs `useHeldStatus` against tables of timed steps on a fake clock. In each step the clock moves
 * to the given second, the status changes if the step has one, and the shown key is compared at
 * once. The composable runs in its own effect scope, so that it can be disposed without a
 * component.
 */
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

/** One step: the incoming status key (null for no update) and the key that is expected on screen. */
type Step = [second: number, incoming: string | null | undefined, shown: string | undefined]

// In the first case 'pre-coldblast' arrives at 2 s but waits until 5 s, when the first message has
// had its time. 'default' arrives at 6 s and waits until 10 s; it reserves no time itself, so
// 'toocold' appears immediately at 11 s.
test.each<[string, ...Step[]]>([
  [
    'holds each message for five seconds',
    [0, 'toohot', 'toohot'],
    [2, 'pre-coldblast', 'toohot'],
    [5, null, 'pre-coldblast'],
    [6, 'default', 'pre-coldblast'],
    [10, null, 'default'],
    [11, 'toocold', 'toocold'],
  ],
  [
    'shows three quick updates in order',
    [0, 'a', 'a'],
    [1, 'b', 'a'],
    [2, 'c', 'a'],
    [5, null, 'b'],
    [9, null, 'b'],
    [10, null, 'c'],
  ],
  [
    'clears the message at once when a response has no status',
    [0, 'a', 'a'],
    [1, 'b', 'a'],
    [2, undefined, undefined],
    [3, 'c', 'c'],
    [5, null, 'b'],
  ],
  [
    'shows a vote by the user at once',
    [0, 'coldblast', 'coldblast'],
    [1, 'later', 'coldblast'],
    [2, 'tap', 'tap'],
    [6, null, 'tap'],
  ],
  [
    'shows a failed vote at once',
    [0, 'tap', 'tap'],
    [1, 'error', 'error'],
    [2, 'default', 'error'],
    [6, null, 'default'],
  ],
])('%s', (_, ...steps) => {
  const status = shallowRef<Partial<ZoneStatus>>({})
  const scope = effectScope()
  const shown = scope.run(() => useHeldStatus(() => status.value))!
  const start = performance.now()
  for (const [second, incoming, expected] of steps) {
    // Steps give absolute seconds, so only the time left since the previous step is advanced.
    vi.advanceTimersByTime(start + second * 1000 - performance.now())
    // Changing the device's clock must not affect the timing.
    vi.setSystemTime(Date.now() - 3600000)
    // The vote must be announced before its status arrives, because the event empties the queue
    // that would otherwise delay 'tap'.
    if (incoming === 'tap') emit('userRequest.made', { requestType: 'air' })
    if (incoming !== null) status.value = incoming ? { statusDisplayKey: incoming } : {}
    // The second is part of both sides so that a failure tells which step it belongs to.
    expect([second, shown.value.statusDisplayKey]).toEqual([second, expected])
  }
  scope.stop()
  // Once the scope is stopped, no timeout may be left pending.
  expect(vi.getTimerCount()).toBe(0)
})

/*
 * Drives `throttle` on a fake clock starting at 0 and records when each call runs and with which
 * argument.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { throttle } from './function-utils'

afterEach(() => void vi.useRealTimers())

test('throttle runs the first call immediately and only the latest of the calls that follow too soon', () => {
  vi.useFakeTimers({ now: 0 })
  const runs: [at: number, argument: string][] = []
  const run = throttle((argument: string) => runs.push([Date.now(), argument]))
  const callAt = (time: number, argument: string) => {
    vi.advanceTimersByTime(time - Date.now())
    run(argument)
  }
  callAt(0, 'a')
  callAt(100, 'b')
  callAt(200, 'c')
  vi.advanceTimersByTime(800)
  // The call at 200 replaces the one waiting since 100 and starts a new 250 ms delay, hence 450.
  expect(runs).toEqual([
    [0, 'a'],
    [450, 'c'],
  ])

  runs.length = 0
  callAt(1000, 'd')
  callAt(1200, 'e')
  callAt(1300, 'f')
  vi.advanceTimersByTime(1000)
  // The call at 1300 is past 1000 + 250, so it runs at once and cancels "e".
  expect(runs.at(-1)).toEqual([1300, 'f'])
})

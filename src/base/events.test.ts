/*
 * Checks with a test-only event that `emit` isolates a listener that throws.
 */
import { expect, test, vi } from 'vitest'
import { emit, on } from './events'

declare module './events' {
  interface Events {
    rain: string
  }
}

test('a listener that throws does not block other listeners, and its error is rethrown asynchronously', () => {
  // Fake timers hold the rethrown error back until `runAllTimers`, where the test can catch it.
  vi.useFakeTimers()
  const received = vi.fn()
  on('rain', () => {
    throw new Error('no umbrella')
  })
  on('rain', received)()
  on('rain', received)
  emit('rain', 'soon')
  expect(received).toHaveBeenCalledExactlyOnceWith('soon')
  expect(() => vi.runAllTimers()).toThrow('no umbrella')
  vi.useRealTimers()
})

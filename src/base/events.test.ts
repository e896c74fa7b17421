import { expect, test, vi } from 'vitest'
import { emit, on } from './events'

declare module './events' {
  interface Events {
    rain: string
  }
}

test('a hearer that fails keeps nobody else from hearing, and its error is told', () => {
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

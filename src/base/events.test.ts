import { expect, test, vi } from 'vitest'
import { emit, on } from './events'

declare module './events' {
  interface Events {
    rain: string
  }
}

test('a hearer that fails keeps nobody else from hearing, and its error is told', () => {
  vi.useFakeTimers()
  const heard = vi.fn()
  on('rain', () => {
    throw new Error('no umbrella')
  })
  on('rain', heard)()
  on('rain', heard)
  emit('rain', 'soon')
  expect(heard).toHaveBeenCalledExactlyOnceWith('soon')
  expect(() => vi.runAllTimers()).toThrow('no umbrella')
  vi.useRealTimers()
})

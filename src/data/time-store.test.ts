/*
 * Checks with a fake clock that the time store ticks on full minutes, runs one timer however often
 * it is started, and freezes when stopped.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useTime } from './time-store'

test('updates on every full minute with a single timer, until stopped', () => {
  vi.useFakeTimers({ now: new Date('2026-12-21T10:41:30.250Z') })
  setActivePinia(createPinia())
  const time = useTime()
  const shown = () => new Date(time.now).toISOString().slice(11, 23)
  time.start()
  time.start()
  expect(vi.getTimerCount()).toBe(1)
  // From 10:41:30.250 the next full minute is 60,000 - 30,250 = 29,750 ms away.
  vi.advanceTimersByTime(29749)
  expect(shown()).toBe('10:41:30.250')
  vi.advanceTimersByTime(1)
  expect(shown()).toBe('10:42:00.000')
  vi.advanceTimersByTime(3 * 60000)
  expect(shown()).toBe('10:45:00.000')
  expect(new Date(time.getNextQuarterHour).toISOString().slice(11, 16)).toBe('11:00')
  time.stop()
  vi.advanceTimersByTime(3 * 60000)
  expect(shown()).toBe('10:45:00.000')
})

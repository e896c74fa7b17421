// The `location` of jsdom cannot be stubbed.
// @vitest-environment node
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { emit } from '../../base/events'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import { MINUTE } from '../../base/time/time-zone'
import { useDailyReload } from './daily-reload'

test('reloads once per night, also after the clock was ahead, and not when the kiosk is first opened', () => {
  // Months count from 0, so this is 21 December, 10:07. The first check finds nothing stored, so
  // it saves 00:07 of that day and does not reload.
  vi.useFakeTimers({ now: new Date(2026, 11, 21, 10, 7) })
  onTestFinished(() => void vi.useRealTimers())
  const stored = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => stored.set(key, text),
    removeItem: (key: string) => stored.delete(key),
  })
  const reloads: Date[] = []
  vi.stubGlobal('location', { reload: () => reloads.push(new Date()) })
  const services = { StatusAPIPoller: { getLocationInfo: () => ({ zoneIsValid: true }) } }
  const kiosk = createApp({}).provide(servicesKey, services as unknown as ServiceRegistry)
  // The app context supplies the injected service, and the effect scope stands in for a
  // component's setup.
  kiosk.runWithContext(() => effectScope().run(useDailyReload))

  for (let minute = 0; minute < 48 * 60; minute++) {
    vi.advanceTimersByTime(MINUTE)
    emit('whereami.answered', { lastBuildingId: 'b-hq' })
  }
  // A reload needs an age of more than a day. At 00:07 the age is exactly one day, so the reload
  // comes at 00:08; that time is stored, which makes the next one 00:09.
  expect(reloads).toEqual([new Date(2026, 11, 22, 0, 8), new Date(2026, 11, 23, 0, 9)])

  // A stored time in the future gives a negative age, which triggers a reload at once. That reload
  // stores a past time, so the second event adds none.
  stored.set('kioskPage.lastReload', String(new Date(2027, 11, 23).getTime()))
  emit('whereami.answered', { lastBuildingId: 'b-hq' })
  emit('whereami.answered', { lastBuildingId: 'b-hq' })
  expect(reloads).toHaveLength(3)
})

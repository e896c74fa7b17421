// The `location` of jsdom cannot be stubbed.
// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import { modalizer } from '../kit/modals/modalizer'
import { startKioskRecovery } from './kiosk-recovery'
import type { ConnectivityErrorMsg } from './screens/connectivity-error'

afterEach(() => {
  modalizer('reloadModal').close()
  vi.useRealTimers()
})

/**
 * Vite dispatches this event on `window` when a dynamic import fails to load.
 */
const failChunk = () => window.dispatchEvent(new Event('vite:preloadError'))

// `isServerUp` is the state at the moment of failure. If the server responds then, the chunk
// counts as blocked and no reload follows.
test.each([
  ['the reload dialog opens in an outage', () => modalizer('reloadModal').open(), false, 1],
  ['a chunk fails in an outage', failChunk, false, 1],
  ['the browser blocks a chunk', failChunk, true, 0],
])('when %s, reloads only if that can help and the server responds', async (_what, fail, isServerUp, reloads) => {
  const reload = vi.fn()
  // Each fetch resolves to this same object, so changing `ok` later ends the outage.
  const response = { ok: isServerUp }
  vi.useFakeTimers()
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('document', { querySelectorAll: () => [] })
  vi.stubGlobal('location', { reload })
  vi.stubGlobal('fetch', () => Promise.resolve(response))
  startKioskRecovery({ showMessage: false } as ConnectivityErrorMsg)

  fail()
  // Two retry periods pass without a reload; the third, at 180 seconds, finds the server up.
  await vi.advanceTimersByTimeAsync(120_000)
  expect(reload).not.toHaveBeenCalled()
  response.ok = true
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reload).toHaveBeenCalledTimes(reloads)
})

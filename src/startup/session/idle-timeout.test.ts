import { beforeEach, expect, test, vi } from 'vitest'
import { IdleTimeout } from './idle-timeout'

const MINUTE = 60000
const requests = vi.fn<(url: string) => Promise<Response>>()
const expired = vi.fn()
let kiosk = false
let idle: IdleTimeout

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  sessionStorage.clear()
  requests.mockImplementation(() => Promise.resolve(new Response('{}')))
  vi.stubGlobal('fetch', requests)
  kiosk = false
  idle = new IdleTimeout({ isKiosk: () => kiosk, expired })
})
const touch = () => document.body.click()

test('the time since the last touch counts, whatever else happens', async () => {
  idle.start(600)
  await vi.advanceTimersByTimeAsync(9 * MINUTE)
  touch()
  await vi.advanceTimersByTimeAsync(9 * MINUTE)
  // A new record of the user arrives.
  idle.start(600)
  expect(expired).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(MINUTE + 1000)
  expect(expired).toHaveBeenCalledOnce()
  expect(requests.mock.calls[0]![0]).toBe('/logout/')
})

test('a device that slept notices when it wakes, whatever is touched first', async () => {
  idle.start(600)
  vi.setSystemTime(Date.now() + 20 * MINUTE)
  touch()
  await vi.advanceTimersByTimeAsync(1000)
  expect(expired).toHaveBeenCalledOnce()
})

test('a lobby screen waits for its first visitor', async () => {
  kiosk = true
  idle.start(600)
  await vi.advanceTimersByTimeAsync(60 * MINUTE)
  expect(expired).not.toHaveBeenCalled()
  touch()
  await vi.advanceTimersByTimeAsync(20 * MINUTE)
  expect(expired).toHaveBeenCalledOnce()
})

test('a session that the server could not end is ended before anything else', async () => {
  requests.mockRejectedValue(new TypeError('no network'))
  idle.start(600)
  await vi.advanceTimersByTimeAsync(10 * MINUTE + 1000)
  await expect(idle.endForgottenSession()).rejects.toThrow()
  requests.mockResolvedValue(new Response('{}'))
  expect(await idle.endForgottenSession()).toBe(true)
  expect(await idle.endForgottenSession()).toBe(false)
})

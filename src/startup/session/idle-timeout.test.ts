/*
 * Drives `IdleTimeout` with a fake clock, a stubbed `fetch` and real clicks, cookies and broadcast
 * channels. A timeout passes through a check at the deadline, a one-second wait, the logout
 * request and the `expired` callback, so the tests add a second where they expect expiry right at
 * the deadline.
 */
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
  // Deletes the cookie, so a session starts as unknown unless a test sets a token; an unknown
  // session never counts as replaced.
  document.cookie = 'csrftoken=; max-age=0'
  requests.mockImplementation(() => Promise.resolve(new Response('{}')))
  vi.stubGlobal('fetch', requests)
  kiosk = false
  // The callback reads `kiosk` at each call, so a test can change it after this instance is built.
  idle = new IdleTimeout({ isKiosk: () => kiosk, expired })
})
const touch = () => document.body.click()

test('expires relative to the last activity, even if start is called again', async () => {
  idle.start(600)
  await vi.advanceTimersByTimeAsync(9 * MINUTE)
  touch()
  await vi.advanceTimersByTimeAsync(9 * MINUTE)
  // Simulates a refresh of the user info, which calls `start` again.
  idle.start(600)
  expect(expired).not.toHaveBeenCalled()
  // The click came at minute 9, so the deadline is minute 19. Had the second `start` at minute 18
  // reset the idle time, nothing would expire before minute 28.
  await vi.advanceTimersByTimeAsync(MINUTE + 1000)
  expect(expired).toHaveBeenCalledOnce()
  expect(requests.mock.calls[0]![0]).toBe('/logout/')
})

test('expires after the device slept past the timeout, even if the user clicks on waking', async () => {
  idle.start(600)
  // Moves the clock without firing timers, as sleep does. The click then finds the deadline passed
  // and starts the one-second wait instead of counting as activity.
  vi.setSystemTime(Date.now() + 20 * MINUTE)
  touch()
  await vi.advanceTimersByTimeAsync(1000)
  expect(expired).toHaveBeenCalledOnce()
})

test('does not expire on a kiosk before the first interaction', async () => {
  kiosk = true
  idle.start(600)
  await vi.advanceTimersByTimeAsync(60 * MINUTE)
  expect(expired).not.toHaveBeenCalled()
  touch()
  // Until the first click, the check rearms itself for a full timeout, at minutes 10, 20 and so on
  // to 60. After the click at minute 60, the check at minute 70 finds the session over, and it
  // expires a second later.
  await vi.advanceTimersByTimeAsync(20 * MINUTE)
  expect(expired).toHaveBeenCalledOnce()
})

test('retries a failed logout until the server confirms it', async () => {
  requests.mockRejectedValue(new TypeError('no network'))
  idle.start(600)
  await vi.advanceTimersByTimeAsync(10 * MINUTE + 1000)
  // The attempt made on expiry has already failed silently and left the logout pending; this
  // explicit one reports the failure to its caller.
  await expect(idle.sendPendingLogout()).rejects.toThrow()
  requests.mockResolvedValue(new Response('{}'))
  expect(await idle.sendPendingLogout()).toBe(true)
  expect(await idle.sendPendingLogout()).toBe(false)
})

test.each([
  ['old', 'old', 'sends', 1],
  ['', 'new', 'sends', 1],
  ['old', 'new', 'drops', 0],
])('when the token changes from "%s" to "%s", %s a logout that failed offline', async (noted, now, _, sent) => {
  document.cookie = `csrftoken=${noted}`
  requests.mockRejectedValue(new TypeError('no network'))
  idle.start(600)
  await vi.advanceTimersByTimeAsync(10 * MINUTE + 1000)
  // Also clears the failed attempt from the call count, so `sent` covers only what follows.
  requests.mockReset().mockResolvedValue(new Response('{}'))
  document.cookie = `csrftoken=${now}`
  expect(await idle.sendPendingLogout()).toBe(sent > 0)
  // Restoring the old token shows that a dropped logout is gone for good: if it were still
  // pending, it would match this session again and be sent.
  document.cookie = `csrftoken=${noted}`
  await idle.sendPendingLogout()
  expect(requests).toHaveBeenCalledTimes(sent)
})

test('a tab whose timer fires late keeps a session that began in another tab, until that one times out', async () => {
  document.cookie = 'csrftoken=old'
  idle.start(600)
  await vi.advanceTimersByTimeAsync(10 * MINUTE)
  // Falls within the one-second wait. At 10:01 the expiry sees a different token, adopts it and
  // restarts the idle time, so the next expiry comes at 20:02, between the two checks below.
  document.cookie = 'csrftoken=new'
  await vi.advanceTimersByTimeAsync(9 * MINUTE)
  expect([requests.mock.calls.length, expired.mock.calls.length]).toEqual([0, 0])
  await vi.advanceTimersByTimeAsync(2 * MINUTE)
  expect([requests.mock.calls.length, expired.mock.calls.length]).toEqual([1, 1])
})

test('passes activity on to other tabs', async () => {
  const otherTab = new BroadcastChannel('auralo-touched')
  const received = new Promise(resolve => (otherTab.onmessage = resolve))
  idle.start(600)
  touch()
  await expect(received).resolves.toBeDefined()
  otherTab.close()
})

test('does not expire while the user is active in another tab', async () => {
  const onExpired = vi.fn()
  new IdleTimeout({ isKiosk: () => false, expired: onExpired }).start(600)
  const [otherTab, observer] = [new BroadcastChannel('auralo-touched'), new BroadcastChannel('auralo-touched')]
  await vi.advanceTimersByTimeAsync(9 * MINUTE)
  // A falsy message means activity; a true one would announce a sign-in.
  otherTab.postMessage(null)
  // Message delivery does not depend on the fake clock, so the test waits until the observer has
  // received the message before moving time on.
  await new Promise(resolve => (observer.onmessage = resolve))
  await vi.advanceTimersByTimeAsync(9 * MINUTE)
  expect(onExpired).not.toHaveBeenCalled()
  for (const channel of [otherTab, observer]) channel.close()
})

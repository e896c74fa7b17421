/*
 * Drives a `Poller` with fake timers and a mocked request, and counts the calls to see when
 * requests go out. `hidden` and `onLine` back the spied browser properties, so changing them
 * alters what the poller reads, while `resume` also sends the event it listens for. Every test
 * gets a new poller with a one-minute period.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Poller } from './poller'

const poll = vi.fn<() => Promise<unknown>>()
let poller: Poller
let hidden = false
let onLine = true

/** The two conditions that pause polling. */
const pause = { hidden: () => (hidden = true), offline: () => (onLine = false) }
function resume() {
  // Chosen before the flags are reset, since `hidden` tells which pause is ending.
  const event = hidden ? 'visibilitychange' : 'online'
  hidden = false
  onLine = true
  // Bubbling carries "online" from the document to the poller's listener on `window`.
  document.dispatchEvent(new Event(event, { bubbles: true }))
}

beforeEach(() => {
  vi.useFakeTimers()
  poll.mockReset().mockResolvedValue('answer')
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => hidden)
  vi.spyOn(navigator, 'onLine', 'get').mockImplementation(() => onLine)
  poller = new Poller(poll, () => 60000)
  return () => poller.stop()
})
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60000)

test('polls once a minute, also after a restart and after a failure', async () => {
  poll.mockRejectedValueOnce(new Error('server down'))
  await expect(poller.restart()).rejects.toThrow('server down')
  await poller.restart()
  await minutes(3)
  // Two restarts and three timed polls; the failed run leaves no second timer.
  expect(poll).toHaveBeenCalledTimes(5)
})

test('does not poll while a request is in flight, nor after being stopped during one', async () => {
  let respond = (_: unknown) => {}
  poll.mockReturnValue(new Promise(resolve => (respond = resolve)))
  void poller.restart()
  await minutes(5)
  expect(poll).toHaveBeenCalledTimes(1)
  poller.stop()
  respond('late')
  await minutes(5)
  expect(poll).toHaveBeenCalledTimes(1)
})

test.each(['hidden', 'offline'] as const)('pauses while the page is %s and polls immediately afterwards', async how => {
  await poller.restart()
  pause[how]()
  await minutes(10)
  expect(poll).toHaveBeenCalledTimes(1)
  resume()
  await minutes(0)
  expect(poll).toHaveBeenCalledTimes(2)
  await minutes(1)
  expect(poll).toHaveBeenCalledTimes(3)
})

// After +12 hours the remaining wait is negative and becomes 0; after -12 hours it would be 12
// hours and a minute, capped at one minute.
test.each([
  ['slept for a night', 12, 0],
  ['had its clock set back', -12, 1],
])('polls within one period on a device that %s', async (_, hours, wait) => {
  await poller.restart()
  pause.hidden()
  vi.setSystemTime(Date.now() + hours * 3600000)
  resume()
  await minutes(wait)
  expect(poll).toHaveBeenCalledTimes(2)
})

import { beforeEach, expect, test, vi } from 'vitest'
import { Poller } from './poller'

const ask = vi.fn<() => Promise<unknown>>()
let poller: Poller
let hidden = false
let onLine = true

/** Nobody looks at the page, or the device is offline. */
const leave = { hidden: () => (hidden = true), offline: () => (onLine = false) }
function comeBack() {
  const event = hidden ? 'visibilitychange' : 'online'
  hidden = false
  onLine = true
  document.dispatchEvent(new Event(event, { bubbles: true }))
}

beforeEach(() => {
  vi.useFakeTimers()
  ask.mockReset().mockResolvedValue('answer')
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => hidden)
  vi.spyOn(navigator, 'onLine', 'get').mockImplementation(() => onLine)
  poller = new Poller(ask, () => 60000)
  return () => poller.stop()
})
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60000)

test('one question a minute, also after a second start and after a failure', async () => {
  ask.mockRejectedValueOnce(new Error('server down'))
  await expect(poller.restart()).rejects.toThrow('server down')
  await poller.restart()
  await minutes(3)
  expect(ask).toHaveBeenCalledTimes(5)
})

test('a slow answer holds the next question back, and a stop meanwhile is a stop', async () => {
  let answer = (_: unknown) => {}
  ask.mockReturnValue(new Promise(resolve => (answer = resolve)))
  void poller.restart()
  await minutes(5)
  expect(ask).toHaveBeenCalledTimes(1)
  poller.stop()
  answer('late')
  await minutes(5)
  expect(ask).toHaveBeenCalledTimes(1)
})

test.each(['hidden', 'offline'] as const)('a page that is %s asks nothing; afterwards it does at once', async how => {
  await poller.restart()
  leave[how]()
  await minutes(10)
  expect(ask).toHaveBeenCalledTimes(1)
  comeBack()
  await minutes(0)
  expect(ask).toHaveBeenCalledTimes(2)
  await minutes(1)
  expect(ask).toHaveBeenCalledTimes(3)
})

test.each([
  ['slept for a night', 12, 0],
  ['had its clock set back', -12, 1],
])('a device that %s does not stay behind', async (_, hours, wait) => {
  await poller.restart()
  leave.hidden()
  vi.setSystemTime(Date.now() + hours * 3600000)
  comeBack()
  await minutes(wait)
  expect(ask).toHaveBeenCalledTimes(2)
})

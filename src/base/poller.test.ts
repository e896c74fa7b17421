import { beforeEach, expect, test, vi } from 'vitest'
import { Poller } from './poller'

const ask = vi.fn<() => Promise<unknown>>()
let hidden = false

beforeEach(() => {
  vi.useFakeTimers()
  ask.mockReset().mockResolvedValue('answer')
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => hidden)
  hidden = false
})
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60000)

test('one question a minute, also after a second start and after a failure', async () => {
  const poller = new Poller(ask, () => 60000)
  ask.mockRejectedValueOnce(new Error('server down'))
  await expect(poller.restart()).rejects.toThrow('server down')
  await poller.restart()
  await minutes(3)
  expect(ask).toHaveBeenCalledTimes(5)
})

test('a slow answer holds the next question back, and a stop meanwhile is a stop', async () => {
  const poller = new Poller(ask, () => 60000)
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

test('nobody asks for a page that nobody sees; who comes back sees what is new', async () => {
  const poller = new Poller(ask, () => 60000)
  await poller.restart()
  hidden = true
  await minutes(10)
  expect(ask).toHaveBeenCalledTimes(1)
  hidden = false
  document.dispatchEvent(new Event('visibilitychange'))
  expect(ask).toHaveBeenCalledTimes(2)
  await minutes(1)
  expect(ask).toHaveBeenCalledTimes(3)
})

/*
 * Runs the polling and the weather store together against a fake server, with fake timers in place
 * of real waiting. One long scenario moves through three buildings and then to none, so each step
 * depends on the state left by the previous one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { useCurrentBuilding } from '../place/current-building-store'
import { followWeather } from './follow-weather'
import { useWeather } from './weather-store'

test('loads the weather of the current building, ignores stale responses and refreshes hourly', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  const server = fakeServer({ 'GET /building/b2/weather/': { current: { icon: 'snow', temp: 28 } } })
  // The response for b1 is held back, so that it can arrive after the one for b2.
  const respondLate = server.deferReply('GET /building/b1/weather/')
  followWeather()
  const weather = useWeather()
  // The tick lets the building watcher run; advancing by 0 ms then lets the request's promises
  // settle without reaching the next poll.
  const moveTo = async (id: string) => {
    useCurrentBuilding().replace({ id })
    await nextTick()
    await vi.advanceTimersByTimeAsync(0)
  }
  const shown = () => [weather.icon, weather.temp, weather.loaded]

  await moveTo('b1')
  await moveTo('b2')
  respondLate({ current: { icon: 'rain', temp: 54 } })
  await vi.advanceTimersByTimeAsync(0)
  expect(shown()).toEqual(['snow', 28, true])
  server.replies['GET /building/b2/weather/'] = 500
  await vi.advanceTimersByTimeAsync(3600_000)
  expect(shown()).toEqual(['', undefined, false])
  server.replies['GET /building/b2/weather/'] = { current: { icon: 'sun', temp: 70 } }
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown(), 'retries a minute after a failure').toEqual(['sun', 70, true])
  server.deferReply('GET /building/b3/weather/')
  await moveTo('b3')
  expect(shown(), 'cleared while the next building’s weather loads').toEqual(['', undefined, false])
  await moveTo('')
  await vi.advanceTimersByTimeAsync(9 * 3600_000)
  // One request for b1, three for b2 (first load, failed refresh, retry) and one for b3. The nine
  // hours without a building add none.
  expect(server.requests).toHaveLength(5)
})

/*
 * Drives the temperature poller with fake timers and a fake server, switching floors while a reply
 * is outstanding and counting requests to prove what came from the cache.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { fakeServer } from '../../base/fake-server'
import { useCurrentLocation, type Place } from '../location/current-location-store'
import { createFloorTemperatures } from './floor-temperatures'

test('fetches the displayed floor’s temperatures, ignores stale responses and caches each floor for 7 minutes', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  const server = fakeServer({ 'GET /building/hq/floor/2/temperatures/': { 'za-2': 70 } })
  // The slash in the name must become `%2F`, or it would split the path.
  const respondLate = server.deferReply('GET /building/hq/floor/3%2F4%EF%BF%BD/temperatures/')
  const cutName = '3/4\ud83c'
  const { temperatures, startPolling } = createFloorTemperatures()
  async function lookAt(name: string) {
    const place = { floor: { id: name, name, buildingShortname: 'hq' } } as unknown as Place
    useCurrentLocation().update({ real: place })
    await nextTick()
    await vi.advanceTimersByTimeAsync(0)
  }
  await lookAt(cutName)
  startPolling()
  await lookAt('2')
  respondLate({ 'za-3': 60 })
  await vi.advanceTimersByTimeAsync(0)
  expect(temperatures.value).toEqual({ 'za-2': 70 })
  // The late reply was kept off the display but still cached, so returning here shows 60 without a
  // new request.
  await lookAt(cutName)
  expect(temperatures.value).toEqual({ 'za-3': 60 })
  await lookAt('2')
  expect(server.requests).toHaveLength(2)
  // Floor 2's entry is now older than the cache allows, so the next poll sends the third request.
  await vi.advanceTimersByTimeAsync(7 * 60_000)
  expect(server.requests).toHaveLength(3)
})

/*
 * Runs `chooseTemperatureUnit` against a fake server and checks the requests, the stored unit and
 * the tracked events at each stage.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useUserInfo } from '../../data/user/user-info-store'
import { chooseTemperatureUnit } from './temperature-unit'

test('changes the unit only after the server accepts it, and sends no request for the current unit', async () => {
  setActivePinia(createPinia())
  const user = useUserInfo()
  const tracked = vi.fn()
  on('tracker.trackEvent', tracked)
  const server = fakeServer({ 'POST /whoami/': 503 })

  // The fresh store already has F, so the function returns before sending a request.
  await chooseTemperatureUnit('F')
  expect(server.requests).toEqual([])
  // The 503 reply makes the request fail; the function swallows that, leaving F and tracking
  // nothing.
  await chooseTemperatureUnit('C')
  expect([user.temperatureUnit, tracked.mock.calls]).toEqual(['F', []])

  server.replies['POST /whoami/'] = {}
  await chooseTemperatureUnit('C')
  expect(user.temperatureUnit).toBe('C')
  expect(tracked).toHaveBeenCalledExactlyOnceWith({ eventName: 'Temperature Units Toggled' })
})

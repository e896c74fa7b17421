import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { emit } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useWhereami } from '../../data/place/whereami-store'
import type { InitService } from '../init-service'
import { createFakePhone } from '../phone/fake-phone'
import type { UserService } from '../session/user-service'
import { ConnectivityErrorMsg } from './connectivity-error'

const hasResponse = shallowRef(true)
const updateInfo = vi.fn()
const services = { StatusAPIPoller: { checkStatus: vi.fn() }, LocationDataService: { tryRefreshAll: vi.fn() } }
let screen: ConnectivityErrorMsg

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  hasResponse.value = true
  screen = new ConnectivityErrorMsg(
    createFakePhone(),
    { hasResponse, updateInfo, getUserInfoThen: () => {} } as unknown as UserService,
    { initialize: () => {} } as InitService,
    services as unknown as ConstructorParameters<typeof ConnectivityErrorMsg>[3],
  )
})
const seconds = async (count: number) => {
  await nextTick()
  await vi.advanceTimersByTimeAsync(count * 1000)
}

test('shows the error after 20 seconds without a response, and hides it when one arrives', async () => {
  hasResponse.value = false
  await seconds(19)
  expect(screen.showMessage).toBe(false)
  await seconds(1)
  expect(screen.showMessage).toBe(true)
  hasResponse.value = true
  await nextTick()
  expect(screen.showMessage).toBe(false)
})

test('keeps the error after a late response if another request has failed', async () => {
  useCurrentFeatures().polling = true
  await seconds(20)
  emit('AppLoadError', { 'Error Code': 500 })
  useCurrentFeatures().known = true
  await nextTick()
  expect(screen.showMessage).toBe(true)
  screen.tryAgain()
  expect(screen.showMessage).toBe(false)
  expect(updateInfo).toHaveBeenCalledWith(true)
})

test('retries the first whereami request every 2 seconds, and shows the error after 20', async () => {
  const server = fakeServer({})
  await useWhereami()
    .startPolling()
    .catch(() => {})
  await seconds(20)
  expect([server.requests.length, screen.showMessage]).toEqual([11, true])
  server.replies[server.requests[0]!] = { lastBuildingId: 'b1' }
  await seconds(10)
  expect([server.requests.length, screen.showMessage]).toEqual([12, false])
  useWhereami().stopPolling()
})

test('hides the error of a failed request once a retry of that request has succeeded', () => {
  for (const path of ['/whereami/', '/location_data/b1']) emit('AppLoadError', { 'Request URL': path })
  emit('whereami.answered', { lastBuildingId: 'b1' })
  expect(screen.showMessage).toBe(true)
  emit('LocationDataService.dataUpdated')
  expect(screen.showMessage).toBe(false)
})

test('clears a load error after a successful sign-in', () => {
  emit('AppLoadError', {})
  expect(screen.showMessage).toBe(true)
  emit('AuthenticateSuccess')
  expect(screen.showMessage).toBe(false)
})

test('shows the error again when the retry also gets no response', async () => {
  hasResponse.value = false
  await seconds(20)
  screen.tryAgain()
  expect(screen.showMessage).toBe(false)
  await seconds(20)
  expect(screen.showMessage).toBe(true)
})

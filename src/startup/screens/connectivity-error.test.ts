import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { emit } from '../../base/events'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import type { InitService } from '../init-service'
import { createFakePhone } from '../phone/fake-phone'
import type { UserService } from '../session/user-service'
import { ConnectivityErrorMsg } from './connectivity-error'

const answered = shallowRef(true)
const updateInfo = vi.fn()
const services = { StatusAPIPoller: { checkStatus: vi.fn() }, LocationDataService: { tryRefreshAll: vi.fn() } }
let screen: ConnectivityErrorMsg

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  answered.value = true
  screen = new ConnectivityErrorMsg(
    createFakePhone(),
    { answered, updateInfo, getUserInfoThen: () => {} } as unknown as UserService,
    { initialize: () => {} } as InitService,
    services as unknown as ConstructorParameters<typeof ConnectivityErrorMsg>[3],
  )
})
const seconds = async (count: number) => {
  await nextTick()
  await vi.advanceTimersByTimeAsync(count * 1000)
}

test('a silent server is named after 20 seconds, and forgiven when it speaks', async () => {
  answered.value = false
  await seconds(19)
  expect(screen.showMessage).toBe(false)
  await seconds(1)
  expect(screen.showMessage).toBe(true)
  answered.value = true
  await nextTick()
  expect(screen.showMessage).toBe(false)
})

test('an answer takes back its own silence, not another failure', async () => {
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

test('a failure is over once somebody has signed in', () => {
  emit('AppLoadError', {})
  expect(screen.showMessage).toBe(true)
  emit('AuthenticateSuccess')
  expect(screen.showMessage).toBe(false)
})

test('a second try that meets silence again is not left alone with it', async () => {
  answered.value = false
  await seconds(20)
  screen.tryAgain()
  expect(screen.showMessage).toBe(false)
  await seconds(20)
  expect(screen.showMessage).toBe(true)
})

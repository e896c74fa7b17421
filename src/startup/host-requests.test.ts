import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../base/fake-server'
import { http, request } from '../base/http'
import type { Phone } from '../base/phone'
import { safeLocalStorage, tabStorage } from '../base/storage'
import { modalizer } from '../kit/modals/modalizer'
import { installHostRequests } from './host-requests'
import { browserPhone } from './phone/browser-phone'
import { createFakePhone } from './phone/fake-phone'
import type { AppService } from './session/app-service'

const logOutRefused = vi.fn()
const sessionTimeout = modalizer('sessionTimeoutModal')
const reload = modalizer('reloadModal')

function install(phone: Phone, replies: Record<string, unknown>) {
  fakeServer(replies)
  installHostRequests(phone, { logOutRefused } as unknown as AppService)
}
const ask = async (path: string) => {
  await request('host', 'GET', path).catch(() => {})
  await new Promise(resolve => setTimeout(resolve))
}

beforeEach(() => {
  setActivePinia(createPinia())
  vi.clearAllMocks()
  http.headers = {}
  document.cookie = 'csrftoken=; max-age=0'
  tabStorage.remove('csrftoken')
})

test.each([
  ['web', '/comment/', 'logs out'],
  ['web', '/building/_current/', 'dialog'],
  ['phone', '/building/_current/', 'logs out'],
  ['web', '/whoami?123', 'nothing'],
  ['phone', '/logout/', 'nothing'],
  ['phone', 'authenticate/a1b2/', 'nothing'],
])('on the %s a refused %s: %s', async (build, path, outcome) => {
  install(build === 'web' ? browserPhone : createFakePhone(), { [`GET /${path.replace(/^\//, '')}`]: 403 })
  await ask(path)
  expect(logOutRefused).toHaveBeenCalledTimes(outcome === 'logs out' ? 1 : 0)
  expect(sessionTimeout.isWanted).toBe(outcome === 'dialog')
  sessionTimeout.close()
  await new Promise(resolve => setTimeout(resolve))
})

test('a phone app that is no longer supported is led to its store, where there is one', async () => {
  const phone = createFakePhone({ device: { platform: 'Android' }, answers: { alert: { value: true } } })
  install(phone, {})
  const answer = (body: string) => vi.stubGlobal('fetch', () => Promise.resolve(new Response(body, { status: 406 })))
  answer('')
  await ask('/comment/')
  answer('{"app_links": {"android": "https://store.test/auralo"}}')
  await ask('/comment/')
  expect(phone.calls.filter(([name]) => name === 'alert')).toHaveLength(2)
  expect(phone.calls.filter(([name]) => name === 'openInSystemBrowser')).toEqual([
    ['openInSystemBrowser', 'https://store.test/auralo'],
  ])
})

test.each([
  ['a newer page, after a minute of grace', browserPhone, true],
  ['nothing of the phone app', createFakePhone(), false],
])('a newer server asks for %s', async (_, phone, isWanted) => {
  vi.useFakeTimers()
  install(phone, {})
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('', { headers: { 'Auralo-Api-Version': '2' } })))
  await request('host', 'GET', '/comment/')
  await vi.advanceTimersByTimeAsync(59_999)
  expect(reload.isWanted).toBe(false)
  await vi.advanceTimersByTimeAsync(1)
  expect(reload.isWanted).toBe(isWanted)
  reload.close()
  await vi.advanceTimersByTimeAsync(0)
  vi.useRealTimers()
})

test.each([
  [null, 1],
  [false, 1],
  [true, 0],
])('where keeping replies is allowed: %s, a request clears %i kept ones on the phone', async (allowed, cleared) => {
  const phone = createFakePhone()
  install(phone, {})
  safeLocalStorage.set('cacheOption', allowed)
  await ask('/comment/')
  expect(phone.calls.filter(([name]) => name === 'clearCache')).toHaveLength(cleared)
})

test('the token against forged requests is the cookie, or the copy where the page cannot read it', () => {
  install(browserPhone, {})
  expect(http.token()).toBe('')
  tabStorage.set('csrftoken', 'copy')
  expect(http.token()).toBe('copy')
  document.cookie = 'csrftoken=fresh'
  expect(http.token()).toBe('fresh')
})

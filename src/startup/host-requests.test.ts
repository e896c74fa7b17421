/*
 * Sends requests through the real `request` function with the hooks of `installHostRequests` in
 * place, fakes the replies, and checks what follows: a logout, a dialog, calls to the phone, or
 * the token in use. The hooks sit on the shared `http` object, and one `appService` and two
 * modalizers serve all tests, so `beforeEach` resets the common state and a test closes the dialog
 * it may have opened.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { on } from '../base/events'
import { fakeServer } from '../base/fake-server'
import { http, request } from '../base/http'
import type { Phone } from '../base/phone'
import { safeLocalStorage, tabStorage } from '../base/storage'
import { modalizer } from '../kit/modals/modalizer'
import { installHostRequests } from './host-requests'
import { browserPhone } from './phone/browser-phone'
import { createFakePhone } from './phone/fake-phone'
import type { Router } from '../shell/routing/router'
import { AppService } from './session/app-service'

const appService = new AppService(browserPhone, {} as Router)
const logOut = vi.spyOn(appService, 'logOut').mockResolvedValue()
const sessionTimeout = modalizer('sessionTimeoutModal')
const reload = modalizer('reloadModal')

function install(phone: Phone, replies: Record<string, unknown>) {
  fakeServer(replies)
  installHostRequests(phone, appService)
}
/**
 * Error statuses are expected here, so the rejection is swallowed. The extra timer turn lets
 * promise chains started by the hooks finish before the test checks their effects.
 */
const send = async (path: string) => {
  await request('host', 'GET', path).catch(() => {})
  await new Promise(resolve => setTimeout(resolve))
}

beforeEach(() => {
  setActivePinia(createPinia())
  vi.clearAllMocks()
  appService.confirmSession()
  // `installHostRequests` adds to this object, so without a fresh one the headers of one test's
  // phone would reach the next test.
  http.headers = {}
  // A `max-age` of 0 deletes the cookie. The copy in tab storage has to go too, because the token
  // falls back to it.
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
])('%s build: handles a 403 from %s (expected: %s)', async (build, path, outcome) => {
  // Strips a leading slash before adding one, so `/logout/` and `authenticate/a1b2/` both give a
  // key with a single slash. The path without a slash shows that the exempt prefixes match in
  // either form.
  install(build === 'web' ? browserPhone : createFakePhone(), { [`GET /${path.replace(/^\//, '')}`]: 403 })
  const resetIdentity = vi.fn()
  const unsubscribe = on('tracker.reset', resetIdentity)
  await send(path)
  // The second 403 belongs to the same ended session, so it must not reset the tracker again.
  await send(path)
  unsubscribe()
  expect(resetIdentity, 'once for each ended session').toHaveBeenCalledTimes(outcome === 'nothing' ? 0 : 1)
  expect(logOut.mock.calls.length > 0).toBe(outcome === 'logs out')
  expect(sessionTimeout.isWanted).toBe(outcome === 'dialog')
  sessionTimeout.close()
  await new Promise(resolve => setTimeout(resolve))
})

test('alerts on a 406 on the phone, and opens the app store if the response has a link', async () => {
  const phone = createFakePhone({ device: { platform: 'Android' }, results: { alert: { value: true } } })
  install(phone, {})
  // Builds a new `Response` for each call, because a body can be read only once.
  const respondWith = (body: string) =>
    vi.stubGlobal('fetch', () => Promise.resolve(new Response(body, { status: 406 })))
  respondWith('')
  await send('/comment/')
  // The first upgrade alert has finished by now. While one is still open, a further 406 is
  // ignored, and the count below would be 1.
  respondWith('{"app_links": {"android": "https://store.test/auralo"}}')
  await send('/comment/')
  expect(phone.calls.filter(([name]) => name === 'alert')).toHaveLength(2)
  expect(phone.calls.filter(([name]) => name === 'openInSystemBrowser')).toEqual([
    ['openInSystemBrowser', 'https://store.test/auralo'],
  ])
})

test.each([
  ['prompts for a reload after one minute on the web', browserPhone, true],
  ['does not prompt for a reload on the phone', createFakePhone(), false],
])('a newer server API version %s', async (_, phone, isWanted) => {
  // Has to come before the request, or the reload delay would run on a real timer.
  vi.useFakeTimers()
  install(phone, {})
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('', { headers: { 'Auralo-Api-Version': '2' } })))
  await request('host', 'GET', '/comment/')
  // The delay is 60,000 ms: nothing may open at 59,999, and the next millisecond decides.
  await vi.advanceTimersByTimeAsync(59_999)
  expect(reload.isWanted).toBe(false)
  await vi.advanceTimersByTimeAsync(1)
  expect(reload.isWanted).toBe(isWanted)
  reload.close()
  await vi.advanceTimersByTimeAsync(0)
  vi.useRealTimers()
})

// Only `true` stops the clearing; a null setting counts as not allowed, like `false`.
test.each([
  [null, 1],
  [false, 1],
  [true, 0],
])('when cacheOption is %s, a request clears the phone cache %i time(s)', async (allowed, cleared) => {
  const phone = createFakePhone()
  install(phone, {})
  safeLocalStorage.set('cacheOption', allowed)
  await send('/comment/')
  expect(phone.calls.filter(([name]) => name === 'clearCache')).toHaveLength(cleared)
})

test('reads the CSRF token from the cookie, and falls back to the copy in tab storage', () => {
  install(browserPhone, {})
  expect(http.token()).toBe('')
  tabStorage.set('csrftoken', 'copy')
  expect(http.token()).toBe('copy')
  // The copy is still stored at this point, so this shows that the cookie wins.
  document.cookie = 'csrftoken=fresh'
  expect(http.token()).toBe('fresh')
})

test('on the phone, a write waits for the cookie plugin instead of sending the token of an earlier session', async () => {
  tabStorage.set('csrftoken', 'stale')
  // The plugin answers after 20 ms, well within the 3000 ms that a write waits for it, so the
  // fresh token replaces the stale one in time.
  install(createFakePhone({ results: { cookie: { value: 'fresh', delay: 20 } } }), { 'POST /comment/': {} })
  const sent = vi.spyOn(globalThis, 'fetch')
  await request('json', 'POST', '/comment/')
  expect(sent.mock.lastCall?.[1]?.headers).toMatchObject({ 'X-CSRFToken': 'fresh' })
})

/*
 * Runs `UserService` on a fake phone against a stubbed `fetch` that leaves each request open until
 * the test answers it. `fetchUser` sends a request, the test answers it by its index in
 * `requests`, and `notified` collects what the callbacks registered in the setup report. Time is
 * faked, so retries and key refreshes happen only when a test advances the clock. The setup
 * rebuilds the service and empties the shared arrays, so indexes start at 0 in each test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import { useUserInfo } from '../../data/user/user-info-store'
import { createFakePhone } from '../phone/fake-phone'
import { IdleTimeout } from './idle-timeout'
import { UserService } from './user-service'

/** Captured requests, oldest first. Each test chooses the order of the responses. */
let requests: { url: string; respond: (status: number, body?: unknown) => Promise<void> }[]
const signIn = vi.fn()
const notified: string[] = []
let service: UserService

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-12-21T09:00:00Z') })
  setActivePinia(createPinia())
  sessionStorage.clear()
  requests = []
  notified.length = 0
  // Clears the recorded calls only; an implementation set by an earlier test stays in place.
  signIn.mockClear()
  vi.stubGlobal('fetch', (url: string) => {
    return new Promise((resolve, reject) => {
      requests.push({
        url,
        respond: async (status, body = {}) => {
          // Status 0 rejects the way `fetch` does without a network, so the service sees no
          // response at all.
          if (status) resolve(new Response(JSON.stringify(body), { status }))
          else reject(new TypeError('no network'))
          // Lets the service's promise chain finish, so that a test can assert right after the
          // `await`.
          await vi.advanceTimersByTimeAsync(0)
        },
      })
    })
  })
  // Stubbed so that the services of earlier tests do not act as other tabs.
  vi.stubGlobal(
    'BroadcastChannel',
    class {
      postMessage() {}
    },
  )
  service = new UserService({
    phone: createFakePhone(),
    idleTimeout: new IdleTimeout({ isKiosk: () => false, expired: () => {} }),
    signIn,
  })
  service.registerCallbacks(
    user => notified.push(user.email),
    () => notified.push('nobody'),
  )
})

const ada: Partial<WhoamiReply> = { email: 'ada@birch.test', first_name: 'Ada' }
const bo: Partial<WhoamiReply> = { email: 'bo@birch.test', first_name: 'Bo' }
/**
 * Returns what `updateInfo` returned: -1 if it sent nothing, otherwise undefined. Advancing by 0
 * ms gives the request time to reach the stub.
 */
const fetchUser = async (force?: boolean) => {
  const result = service.updateInfo(force)
  await vi.advanceTimersByTimeAsync(0)
  return result
}

test('retries after a network error and then calls the waiting callbacks', async () => {
  await fetchUser()
  service.getUserInfoThen(user => notified.push(`waited for ${user.first_name}`))
  expect(await fetchUser()).toBe(-1)
  // No response leaves the outcome pending, so the waiting callback stays queued for the retry
  // after 2000 ms.
  await requests[0]!.respond(0)
  expect(notified).toEqual([])
  await vi.advanceTimersByTimeAsync(2000)
  await requests[1]!.respond(200, ada)
  expect(notified).toEqual(['ada@birch.test', 'waited for Ada'])
  expect(useUserInfo().firstName).toBe('Ada')
})

test.each([403, 200])('ignores a stale response (%i) to a request from before sign-in', async status => {
  await fetchUser()
  service.getUserInfoThen(user => notified.push(`waited for ${user.first_name}`))
  await fetchUser(true)
  await requests[1]!.respond(200, bo)
  // The older answer arrives last. Without the request guard, the 200 case would write Ada into
  // the user store.
  await requests[0]!.respond(status, ada)
  expect(signIn).not.toHaveBeenCalled()
  expect(notified).toEqual(['bo@birch.test', 'waited for Bo'])
  expect([service.getUserInfo().email, useUserInfo().firstName]).toEqual([bo.email, 'Bo'])
})

test.each([
  { status: 403, raised: ['sign in'], again: false },
  { status: 405, raised: ['not compatible'], again: true },
  { status: 406, raised: [], again: false },
  { status: 500, raised: ['cannot load'], again: true },
])('a $status on the first request raises $raised (retries: $again)', async ({ status, raised, again }) => {
  const received: string[] = []
  signIn.mockImplementation(() => received.push('sign in'))
  const unsubscribe = [
    on('NonCompatibleError', () => received.push('not compatible')),
    on('AppLoadError', () => received.push('cannot load')),
  ]
  await fetchUser()
  await requests[0]!.respond(status)
  expect(received).toEqual(raised)
  expect(notified).toEqual(['nobody'])
  // A 403 sets no retry timer. After a 406 the timer does fire, but `updateInfo` returns before
  // sending, and even a forced call is refused.
  await vi.advanceTimersByTimeAsync(2000)
  expect(requests.length > 1).toBe(again)
  expect(await fetchUser(true)).toBe(status === 406 ? -1 : undefined)
  unsubscribe.forEach(off => off())
})

test('refreshes the search key before it expires, and at most once a minute if it has expired', async () => {
  const stale = { ...ada, algolia_token_valid_until: Date.now() / 1000 - 3600 }
  await fetchUser()
  // The first refresh follows at once, the later ones a minute apart. Three expired replies thus
  // add three requests to the first, making 4.
  for (let minute = 0; minute < 3; minute++) {
    await requests.at(-1)!.respond(200, stale)
    await vi.advanceTimersByTimeAsync(60000)
  }
  expect(requests).toHaveLength(4)
  expect(notified, 'refreshing the key does not call the callbacks again').toEqual(['ada@birch.test'])
  await requests.at(-1)!.respond(200, { ...ada, algolia_token_valid_until: Date.now() / 1000 + 3600 })
  // The key is valid for 60 minutes and is refreshed one minute early, so nothing is sent at 58
  // minutes and the fifth request goes out by 59.
  await vi.advanceTimersByTimeAsync(58 * 60000)
  expect(requests).toHaveLength(4)
  await vi.advanceTimersByTimeAsync(60000)
  expect(requests).toHaveLength(5)
})

test('resets the app when the server returns a different user', async () => {
  const received: string[] = []
  const unsubscribe = on('InitService.reset', () => received.push('reset'))
  await fetchUser()
  await requests[0]!.respond(200, ada)
  await fetchUser()
  await requests[1]!.respond(200, ada)
  expect(received).toEqual([])
  await fetchUser()
  await requests[2]!.respond(200, bo)
  expect(received).toEqual(['reset'])
  unsubscribe()
})

test('accepts a user without an email, and resets when another one takes their place', async () => {
  const reset = vi.fn()
  const unsubscribe = on('InitService.reset', reset)
  await fetchUser()
  // The null email becomes an empty string, so `encrypted_user_id` identifies the user instead.
  await requests[0]!.respond(200, { email: null, encrypted_user_id: 'u1' })
  expect(useUserInfo().encryptedUserId).toBe('u1')
  await fetchUser()
  await requests[1]!.respond(200, { email: null, encrypted_user_id: 'u2' })
  expect(reset).toHaveBeenCalledOnce()
  unsubscribe()
})

// A string fails the object schema, and an empty object has neither an email nor an id.
test.each(['Please accept our terms', {}])('retries when a 200 response is not a user: %j', async reply => {
  await fetchUser()
  await requests[0]!.respond(200, reply)
  expect(notified).toEqual([])
  await vi.advanceTimersByTimeAsync(2000)
  expect(requests).toHaveLength(2)
})

import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import { useUserInfo } from '../../data/user/user-info-store'
import { createFakePhone } from '../phone/fake-phone'
import { IdleTimeout } from './idle-timeout'
import { UserService } from './user-service'

/** Requests on their way, oldest first; each test answers them in its own order. */
let asked: { url: string; answer: (status: number, body?: unknown) => Promise<void> }[]
const signIn = vi.fn()
const told: string[] = []
let service: UserService

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-12-21T09:00:00Z') })
  setActivePinia(createPinia())
  sessionStorage.clear()
  asked = []
  told.length = 0
  signIn.mockClear()
  vi.stubGlobal('fetch', (url: string) => {
    return new Promise((resolve, reject) => {
      asked.push({
        url,
        answer: async (status, body = {}) => {
          if (status) resolve(new Response(JSON.stringify(body), { status }))
          else reject(new TypeError('no network'))
          await vi.advanceTimersByTimeAsync(0)
        },
      })
    })
  })
  // The services of the other tests are no tabs of this one.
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
    user => told.push(user.email),
    () => told.push('nobody'),
  )
})

const ada: Partial<WhoamiReply> = { email: 'ada@birch.test', first_name: 'Ada' }
const bo: Partial<WhoamiReply> = { email: 'bo@birch.test', first_name: 'Bo' }
const ask = async (force?: boolean) => {
  const result = service.updateInfo(force)
  await vi.advanceTimersByTimeAsync(0)
  return result
}

test('whoever waits through a missing network gets the user in the end', async () => {
  await ask()
  service.getUserInfoThen(user => told.push(`waited for ${user.first_name}`))
  expect(await ask()).toBe(-1)
  await asked[0]!.answer(0)
  expect(told).toEqual([])
  await vi.advanceTimersByTimeAsync(2000)
  await asked[1]!.answer(200, ada)
  expect(told).toEqual(['ada@birch.test', 'waited for Ada'])
  expect(useUserInfo().firstName).toBe('Ada')
})

test.each([403, 200])('a late answer (%i) from before the sign-in changes nothing after it', async status => {
  await ask()
  service.getUserInfoThen(user => told.push(`waited for ${user.first_name}`))
  await ask(true)
  await asked[1]!.answer(200, bo)
  await asked[0]!.answer(status, ada)
  expect(signIn).not.toHaveBeenCalled()
  expect(told).toEqual(['bo@birch.test', 'waited for Bo'])
  expect([service.getUserInfo().email, useUserInfo().firstName]).toEqual([bo.email, 'Bo'])
})

test.each([
  { status: 403, raised: ['sign in'], again: false },
  { status: 405, raised: ['not compatible'], again: true },
  { status: 406, raised: [], again: false },
  { status: 500, raised: ['cannot load'], again: true },
])('$status on the first question', async ({ status, raised, again }) => {
  const received: string[] = []
  signIn.mockImplementation(() => received.push('sign in'))
  const forget = [
    on('NonCompatibleError', () => received.push('not compatible')),
    on('AppLoadError', () => received.push('cannot load')),
  ]
  await ask()
  await asked[0]!.answer(status)
  expect(received).toEqual(raised)
  expect(told).toEqual(['nobody'])
  await vi.advanceTimersByTimeAsync(2000)
  expect(asked.length > 1).toBe(again)
  expect(await ask(true)).toBe(status === 406 ? -1 : undefined)
  forget.forEach(end => end())
})

test('the search key is renewed before its end; one that is already over is not asked for without pause', async () => {
  const stale = { ...ada, algolia_token_valid_until: Date.now() / 1000 - 3600 }
  await ask()
  for (let minute = 0; minute < 3; minute++) {
    await asked.at(-1)!.answer(200, stale)
    await vi.advanceTimersByTimeAsync(60000)
  }
  expect(asked).toHaveLength(4)
  expect(told, 'a renewed key is no new user').toEqual(['ada@birch.test'])
  await asked.at(-1)!.answer(200, { ...ada, algolia_token_valid_until: Date.now() / 1000 + 3600 })
  await vi.advanceTimersByTimeAsync(58 * 60000)
  expect(asked).toHaveLength(4)
  await vi.advanceTimersByTimeAsync(60000)
  expect(asked).toHaveLength(5)
})

test('whoever is somebody else by now does not go on as before', async () => {
  const received: string[] = []
  const forget = on('InitService.reset', () => received.push('started anew'))
  await ask()
  await asked[0]!.answer(200, ada)
  await ask()
  await asked[1]!.answer(200, ada)
  expect(received).toEqual([])
  await ask()
  await asked[2]!.answer(200, bo)
  expect(received).toEqual(['started anew'])
  forget()
})

test.each(['Please accept our terms', {}])('%j of some gateway is not a user', async reply => {
  await ask()
  await asked[0]!.answer(200, reply)
  expect(told).toEqual([])
  await vi.advanceTimersByTimeAsync(2000)
  expect(asked).toHaveLength(2)
})

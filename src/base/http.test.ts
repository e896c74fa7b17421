import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { http, HttpError, request, statusOf, type Policy } from './http'

const send = vi.fn<(url: string, init: RequestInit) => Promise<Response>>()
beforeEach(() => {
  vi.stubGlobal('fetch', send)
  send.mockReset().mockImplementation(() => Promise.resolve(new Response('{"ok":true}')))
  Object.assign(http, { server: 'https://birch.test', token: () => 'token', headers: { platform: 'ios' } })
})
afterEach(() => {
  vi.useRealTimers()
  delete http.failed
})

const form = 'application/x-www-form-urlencoded;charset=utf-8'
const json = 'application/json;charset=utf-8'
test.each([
  [
    'host',
    { a: 1, b: [2, [3, 4]], c: { d: 'x y&' }, e: null, f: true },
    {},
    form,
    'a=1&b%5B0%5D=2&b%5B1%5D%5B0%5D=3&b%5B1%5D%5B1%5D=4&c%5Bd%5D=x%20y%26&f=true',
  ],
  ['host', 'as it is', {}, form, 'as it is'],
  ['host', { a: [1] }, { json: true }, json, '{"a":[1]}'],
  ['json', { a: [1] }, {}, json, '{"a":[1]}'],
] as const)('%s sends %o', async (policy, body, options, type, sent) => {
  expect(await request(policy, 'POST', '/comment/', { body, ...options })).toEqual({ ok: true })
  const [url, init] = send.mock.calls[0]!
  expect(url).toBe('https://birch.test/comment/')
  expect(init.body).toBe(sent)
  expect(init.headers).toEqual({
    'X-CSRFToken': 'token',
    'Content-Type': type,
    ...(policy === 'host' ? { platform: 'ios' } : {}),
  })
})

test('a refusal concerns the whole app only where the endpoint says so', async () => {
  http.failed = vi.fn()
  send.mockImplementation(() => Promise.resolve(new Response('{"code":5}', { status: 403 })))
  await expect(request('json', 'GET', 'v1/cards')).rejects.toMatchObject({ status: 403, body: { code: 5 } })
  expect(http.failed).not.toHaveBeenCalled()
  await expect(request('host', 'GET', 'building/_current/')).rejects.toBeInstanceOf(HttpError)
  expect(http.failed).toHaveBeenCalledOnce()
})

test('a server that says nothing has failed after 25 seconds, unless it may still be at work', async () => {
  vi.useFakeTimers()
  send.mockImplementation(
    (_url, { signal }) => new Promise((_, reject) => signal!.addEventListener('abort', () => reject(new Error()))),
  )
  const failed: string[] = []
  const ask = (name: string, ...[policy, method, timeout]: [Policy, 'GET' | 'POST', number?]) =>
    request(policy, method, '/slow/', { timeout }).catch(error => failed.push(`${name} ${statusOf(error)}`))
  void ask('question', 'json', 'GET')
  void ask('change', 'json', 'POST')
  void ask('host-style change', 'host', 'POST')
  void ask('patient', 'host', 'GET', 60000)
  await vi.advanceTimersByTimeAsync(25000)
  expect(failed).toEqual(['question 0', 'host-style change 0'])
  await vi.advanceTimersByTimeAsync(35000)
  expect(failed.slice(2)).toEqual(['patient 0'])
})

/*
 * Tests `request` against a stubbed `fetch`: encoding and headers per policy, error handling,
 * rejected paths, gateway pages and timeouts. `send` stands in for the network and records each
 * call, while the shared `http` object supplies the server, token and headers. Both are set up
 * again before each test, and a test that needs another response replaces the implementation of
 * `send` before it calls `request`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { http, HttpError, request, statusOf, type Policy } from './http'

const send = vi.fn<(url: string, init: RequestInit) => Promise<Response>>()
beforeEach(() => {
  vi.stubGlobal('fetch', send)
  // Builds a new Response per call, because a response body can be read only once.
  send.mockReset().mockImplementation(() => Promise.resolve(new Response('{"ok":true}')))
  Object.assign(http, { server: 'https://birch.test', token: () => 'token', headers: { platform: 'ios' } })
})
afterEach(() => {
  vi.useRealTimers()
  // `http` outlives a test and the setup does not overwrite `onError`, so a handler left here
  // would also be called in later tests.
  delete http.onError
})

const form = 'application/x-www-form-urlencoded;charset=utf-8'
const json = 'application/json;charset=utf-8'
// In the first row, nested keys gain brackets, so the 3 in `b: [2, [3, 4]]` is sent as `b[1][0]=3`
// with the brackets escaped, and the null `e` is left out. A string body is sent unencoded. The
// `json` option changes the encoding, but the host headers are still sent.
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

test('calls the global failure handler for host-style requests only', async () => {
  http.onError = vi.fn()
  send.mockImplementation(() => Promise.resolve(new Response('{"code":5}', { status: 403 })))
  await expect(request('json', 'GET', 'v1/cards')).rejects.toMatchObject({ status: 403, body: { code: 5 } })
  expect(http.onError).not.toHaveBeenCalled()
  await expect(request('host', 'GET', 'building/_current/')).rejects.toBeInstanceOf(HttpError)
  expect(http.onError).toHaveBeenCalledOnce()
})

// Only whole path segments count. `%252e` decodes to the text `%2e` and not to a dot, `..a` is an
// ordinary name, and the `/../` in the third row comes after the `?`. The 404s are thrown before
// `fetch` is called.
test.each([
  ['/v1/amenities/..', 404],
  ['floor/./building/', 404],
  ['/v1/amenities/%252e%252e?from=/../', 200],
  ['/building/..a/', 200],
])('a request for %s gives %i, without sending "." or ".." as an id', async (path, status) => {
  send.mockImplementation(() => Promise.resolve(new Response('{}')))
  expect(await request('json', 'GET', path).then(() => 200, statusOf)).toBe(status)
  expect(send).toHaveBeenCalledTimes(status === 200 ? 1 : 0)
})

const page = '\n<!DOCTYPE html><html><body>Please sign in</body></html>'
test.each([
  { policy: 'json', body: page, redirected: false, options: {}, fails: true },
  { policy: 'json', body: '<!-- gateway --> <HTML lang="en">', redirected: false, options: {}, fails: true },
  { policy: 'host', body: page, redirected: false, options: { json: true }, fails: true },
  { policy: 'form', body: page, redirected: true, options: {}, fails: true },
  { policy: 'host', body: page, redirected: true, options: { allowHtml: true }, fails: false },
  { policy: 'json', body: '<p>OK</p>', redirected: true, options: {}, fails: false },
  { policy: 'json', body: '', redirected: false, options: {}, fails: false },
] as const)(
  'a 200 response fails only if it is a gateway page: %o',
  async ({ policy, body, redirected, options, fails }) => {
    // `redirected` is a read-only getter of Response, so an own property has to shadow it.
    send.mockResolvedValue(Object.defineProperty(new Response(body), 'redirected', { value: redirected }))
    const outcome = await request(policy, 'POST', '/invite/', options).catch((error: unknown) => error)
    expect(outcome instanceof HttpError).toBe(fails)
  },
)

// A page alone does not show who sent it, so `request` then asks for `/whoami` as JSON. If that
// returns a page too, its error fails the post; if it returns data, the post succeeds with the
// page as its result.
test.each([
  ['host', 'a gateway', page, true],
  ['form', 'a gateway', page, true],
  ['host', 'the server', '{"name":"Ada"}', false],
] as const)('a page in response to a %s post is traced to %s', async (policy, _sender, whoami, fails) => {
  send.mockImplementation(url => Promise.resolve(new Response(url.endsWith('/whoami') ? whoami : page)))
  const outcome = await request(policy, 'POST', '/invite/').catch((error: unknown) => error)
  expect(outcome instanceof HttpError).toBe(fails)
})

test('times out GET and host-style requests after 25 seconds, but not other writes', async () => {
  vi.useFakeTimers()
  // Like a server that never responds: the promise settles only when the request's own timer
  // aborts it.
  send.mockImplementation(
    (_url, { signal }) => new Promise((_, reject) => signal!.addEventListener('abort', () => reject(new Error()))),
  )
  const failed: string[] = []
  const start = (name: string, ...[policy, method, timeout]: [Policy, 'GET' | 'POST', number?]) =>
    request(policy, method, '/slow/', { timeout }).catch(error => failed.push(`${name} ${statusOf(error)}`))
  void start('question', 'json', 'GET')
  void start('change', 'json', 'POST')
  void start('host-style change', 'host', 'POST')
  void start('patient', 'host', 'GET', 60000)
  await vi.advanceTimersByTimeAsync(25000)
  expect(failed).toEqual(['question 0', 'host-style change 0'])
  await vi.advanceTimersByTimeAsync(35000)
  // At 60 seconds the explicit timeout has ended `patient`. The JSON post is still pending, since
  // it has no timer.
  expect(failed.slice(2)).toEqual(['patient 0'])
})

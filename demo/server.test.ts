/*
 * Tests the demo server over HTTP, from sign-in and redirects to user data, cross-origin rules,
 * stubbed replies and version checks. All tests share one server, whose state and clock are reset
 * before each of them. Requests go either through send, which acts as a named user, or through
 * sendRequest, which sets headers and cookies by hand. The control object prepares situations and
 * shows what the server logged.
 */
import { beforeEach, expect, test } from 'vitest'
import type { StatusReply } from '../src/base/records/comfort'
import type { LocationBuilding } from '../src/base/records/places'
import { as, sendRequest, FORM, form, json, JSON_BODY, multipart, openDemo, type RequestOptions } from './test-client'

const { url, control, send } = await openDemo()
// The fixed time makes time-dependent replies exact: 09:00 UTC on this day is the server_time of
// 1797843600 expected below.
beforeEach(() => control.reset({ now: '2026-12-21T09:00:00Z' }))

const read = async <T>(path: string, user: string) => (await send<T>(user, `GET ${path}`)).body

test('the login form starts a session without logging the password, and logout ends it', async () => {
  const body = 'email=Ada%40birch.test&password=ada-demo'
  const signedIn = await sendRequest(url, '/login/', { method: 'POST', headers: FORM, body })
  expect([signedIn.status, signedIn.headers.location]).toEqual([302, '/'])
  expect(JSON.stringify(control.requests())).not.toContain('ada-demo')
  // The order of the two cookies matters here: the session comes first, then the token.
  const [session, token] = signedIn.headers['set-cookie'] ?? []
  expect(session).toMatch(/^session=.+; Path=\/; HttpOnly; SameSite=Lax$/)
  // This cookie lacks HttpOnly, because scripts must read the token to send it back in the
  // x-csrftoken header.
  expect(token).toMatch(/^csrftoken=.+; Path=\/; SameSite=Lax$/)

  // Keeps the name and value and drops the attributes, as a browser does when it returns a cookie.
  const cookie = `${session?.split(';')[0]}`
  expect((await sendRequest(url, '/whoami?1797840300000', { headers: { cookie } })).text).toContain(
    '"email":"ada@birch.test"',
  )
  const left = await sendRequest(url, '/logout/?problem=link_expired', { headers: { cookie, accept: 'text/html' } })
  expect([left.status, left.headers.location]).toEqual([302, '/login/?problem=link_expired'])
  // The old cookie is sent again, to show that the session has ended on the server too.
  expect((await sendRequest(url, '/whoami', { headers: { cookie } })).status).toBe(403)
})

test('a wrong password keeps `next` and the escaped e-mail, without putting the e-mail in the URL', async () => {
  const body = `email=${encodeURIComponent('"><b>@x.io')}&password=no&next=/app/home`
  const rejected = await sendRequest(url, '/login/', { method: 'POST', headers: FORM, body })
  expect(rejected.headers.location).toBe('/login/?problem=credentials&next=%2Fapp%2Fhome')
  // The rejected sign-in sets a cookie as well, and through it the next page can show the typed
  // e-mail again.
  const cookie = `${rejected.headers['set-cookie']?.[0]?.split(';')[0]}`
  const page = await sendRequest(url, rejected.headers.location ?? '', { headers: { cookie } })
  expect(page.text).toContain('value="&#34;&#62;&#60;b&#62;@x.io"')
  expect(page.text).toContain('role="alert"')
})

// URL parsers drop tabs and line breaks, read a backslash as a slash and resolve dot segments.
// Several of these values would therefore turn into "//evil.test", which names another host. The
// last one loses its line break and stays a local path, so it can't add a header.
test.each([
  ['/app/location?q=1#top', '/app/location?q=1#top'],
  ['https://evil.test/', '/'],
  ['//evil.test', '/'],
  ['/\\evil.test', '/'],
  ['/\t/evil.test', '/'],
  ['\r\n//evil.test', '/'],
  ['/.//evil.test', '/'],
  ['/x/..//evil.test', '/'],
  ['javascript:alert(1)', '/'],
  ['/a\r\nset-cookie: x=1', '/aset-cookie:%20x=1'],
])('sign-in with next=%j redirects to %s', async (next, onward) => {
  const body = `email=ada@birch.test&password=ada-demo&next=${encodeURIComponent(next)}`
  const { headers } = await sendRequest(url, '/login/', { method: 'POST', headers: FORM, body })
  expect(headers.location).toBe(onward)
})

test.each<[request: string, sent: RequestOptions, status: number]>([
  ['GET //building///b-works', {}, 200],
  ['GET /building/b%2Dworks/', {}, 200],
  ['GET /building/b-none/', {}, 404],
  ['POST /whoami/', multipart({ temperature_unit: 'K' }), 400],
])('%s with %j responds with %i', async (request, sent, status) => {
  const reply = await send('cleo', request, sent)
  expect([reply.status, reply.headers['auralo-api-version']]).toEqual([status, '1'])
  // Shows that the 404 and 400 replies come from a route that knows the request, not from a path
  // without a handler.
  expect(control.unexpected()).toEqual([])
})

test('persists the temperature unit, user properties and current building', async () => {
  await send('ada', 'POST /whoami/', multipart({ temperature_unit: 'F' }))
  await send('ada', 'POST /user_properties/', json({ seen: true }))
  // A form can carry only text, yet "true" is expected back as a boolean. The property set before
  // it must survive.
  await send('ada', 'POST /user_properties/', form({ seen_too: 'true' }))
  expect(await read('/whoami', 'ada')).toMatchObject({
    temperature_unit: 'F',
    properties: { seen: true, seen_too: true },
  })

  // Choosing the building of the last zone keeps that zone, while choosing another building clears
  // it. After that there is no current zone, hence the 404.
  await send('ada', 'POST /building/b-hq/')
  expect(await read('/whereami/', 'ada')).toEqual({ lastBuildingId: 'b-hq', lastZoneId: 'za-hq-3-5' })
  await send('ada', 'POST /building/b-works/')
  expect(await read('/whereami/', 'ada')).toEqual({ lastBuildingId: 'b-works' })
  expect((await send('ada', 'GET /building/_current/')).status).toBe(404)
})

test('zone status, buildings and features depend on the signed-in user', async () => {
  const status = await read<StatusReply>('/building/_current/', 'ada')
  expect(status).toMatchObject({ status: ['default'], mode: 'air', server_time: 1797843600 })
  // The zone itself is an air zone, so the reply names the light and room zones that go with it.
  expect(status.location?.other_mode_zones).toEqual({ light: 'zl-hq-3-1', room: 'zr-hq-3-1' })
  expect(await read('/building/_current/', 'eve')).toMatchObject({ mode: 'light', location: { off_hours_only: true } })

  const names = async (user: string, query = '') =>
    (await read<{ buildings: LocationBuilding[] }>(`/location_data/${query}`, user)).buildings.map(b => b.shortname)
  expect(await names('cleo')).toEqual(['park', 'hq', 'works', 'pav', 'bay'])
  expect(await names('cleo', '?campus=b-park')).toEqual(['park', 'hq', 'works', 'pav'])
  // The list depends on the user: one sees a single building, the other gets an empty list rather
  // than an error.
  expect([await names('fay'), await names('gus')]).toEqual([['bay'], []])

  expect(await read('/current_features/', 'ada')).toMatchObject({
    desks: { building: true },
    lighting: { location: true },
  })
  // The key must be missing altogether, whereas the next user has the lighting key with a false
  // value in it.
  expect(await read('/current_features/', 'eve')).not.toHaveProperty('desks')
  expect(await read('/current_features/', 'dan')).toMatchObject({ lighting: { building: false } })
})

test('allows cross-origin requests with credentials, except to the control interface', async () => {
  const origin = 'http://phone.birch.localhost:4301'
  // A browser sends no cookies with a preflight request, so it must succeed without a session.
  const preflight = await sendRequest(url, '/whoami', { method: 'OPTIONS', headers: { origin } })
  expect(preflight).toMatchObject({ status: 204, headers: { 'access-control-allow-methods': 'GET, POST, PATCH' } })
  // There is no session here. The headers are still needed, or the browser would hide the reply
  // from the calling app.
  const rejected = await sendRequest(url, '/whoami', { headers: { origin } })
  expect(rejected.headers).toMatchObject({
    'access-control-allow-origin': origin,
    'access-control-allow-credentials': 'true',
    'access-control-expose-headers': 'Auralo-Api-Version',
    vary: 'Origin',
  })
  const own = await sendRequest(url, '/whoami', { headers: { origin: url } })
  expect(own.headers).not.toHaveProperty('access-control-allow-origin')

  // The body is the argument list for the control method named at the end of the path.
  const reset = { method: 'POST', headers: { ...JSON_BODY, origin }, body: '["ada"]' }
  const done = await sendRequest(url, '/__demo/session', reset)
  expect(done.status).toBe(200)
  expect(done.headers).not.toHaveProperty('access-control-allow-origin')
  const statusOf = async (headers: Record<string, string>, path = '/__demo/session') =>
    (await sendRequest(url, path, { ...reset, headers })).status
  // A browser may send text/plain to another origin without a preflight, so the control interface
  // insists on JSON.
  expect(await statusOf({ 'content-type': 'text/plain' })).toBe(415)
  expect(await statusOf({ ...JSON_BODY, host: 'evil.test' })).toBe(403)
  // Plain objects inherit a property called constructor, which must not count as a control method.
  expect(await statusOf(JSON_BODY, '/__demo/constructor')).toBe(404)
})

test('applies stubbed errors, merges and delays, then responds normally again', async () => {
  const headers = as(control.session('ada'))
  const get = (path = '/whereami/') => sendRequest(url, path, { headers })
  // Each stub serves one request, in the order given: an error, a changed reply, a dropped
  // connection. The fourth request gets the normal reply. The paths match with or without the
  // trailing slash, and with a wildcard.
  control.reply({ path: '/whereami', status: 503 })
  control.reply({ path: '/whereami/', merge: { lastZoneId: 'za-hq-3-6' }, headers: { 'x-note': 'yes' } })
  control.reply({ path: '/where*', drop: true })
  expect((await get()).status).toBe(503)
  expect(await get()).toMatchObject({
    status: 200,
    headers: { 'x-note': 'yes' },
    text: '{"lastBuildingId":"b-hq","lastZoneId":"za-hq-3-6"}',
  })
  await expect(get()).rejects.toThrow()
  expect((await get()).status).toBe(200)

  control.reply({ path: '/whereami/', delay: 200 })
  const late = get()
  // Status 0 marks a request that is logged but not yet answered. Waiting for it ensures that the
  // move below happens during the delay.
  await expect.poll(() => control.requests('/whereami/').at(-1)?.status).toBe(0)
  control.place('ada', 'za-hq-5-1')
  // The reply still has the old zone, so its content was settled before the delay and not after
  // it.
  expect((await late).text).toContain('za-hq-3-5')

  // With times set to 0, the stub doesn't run out, so it answers both requests.
  control.reply({ path: '/v1/lights/*', method: 'GET', times: 0, body: { currentLightLevel: 5 } })
  expect([(await get('/v1/lights/zl-1')).text, (await get('/v1/lights/zl-2')).status]).toEqual([
    '{"currentLightLevel":5}',
    200,
  ])
  expect(control.unexpected()).toEqual([])
  expect((await get('/v1/nothing?q=1')).status).toBe(501)
  expect(control.unexpected()).toEqual(['GET /v1/nothing?q=1'])
})

test('responds with 406 to an outdated app, and with 405 when marked incompatible', async () => {
  // Version parts compare as whole numbers: 2.99 is older than 2.202 because 99 is less than 202,
  // but newer than 2.9.
  const headers = { ...as(control.session('ada')), accept: 'application/json;app_version=2.99' }
  control.server({ minAppVersion: '2.202', apiVersion: 2 })
  const old = await sendRequest(url, '/whereami/', { headers })
  expect([old.status, old.headers['auralo-api-version']]).toEqual([406, '2'])
  expect(JSON.parse(old.text)).toHaveProperty('app_links.ios')
  control.server({ minAppVersion: '2.9', compatible: false })
  // The incompatible mark leaves this path alone and shows up in the whoami reply.
  expect((await sendRequest(url, '/whereami/', { headers })).status).toBe(200)
  expect((await sendRequest(url, '/whoami?1', { headers })).status).toBe(405)
})

// @vitest-environment node
import { afterAll, beforeEach, expect, test } from 'vitest'
import type { CalendarAccess } from '../../src/base/records/bookings'
import { createDemoServer } from '../server'
import { as, ask, FORM, JSON_BODY } from '../test-client'

const { url, control, close } = await createDemoServer()
afterAll(close)
beforeEach(() => control.reset())

const get = (path: string) => ask(url, path, { headers: as(control.session('bo')) })
const access = async (path = 'delegate_token/zr-hq-5-1') =>
  JSON.parse((await get(`/calendar/${path}`)).text) as CalendarAccess

/** The address behind "Allow". */
async function allow(): Promise<URL> {
  const { tenant_id, client_id, scope, redirect_uri } = await access()
  const query = new URLSearchParams({
    scope,
    redirect_uri,
    response_type: 'code',
    client_id,
    state: '{"zoneId":"<b>"}',
  })
  const page = await get(`/identity/${tenant_id}/oauth2/v2.0/authorize?${query}`)
  const [, address = ''] = /href="(http[^"]+)"/.exec(page.text) ?? []
  return new URL(address.replace(/&#(\d+);/g, (_, code: string) => String.fromCharCode(Number(code))))
}

test('the phone gets the permission by a page of the server', async () => {
  expect((await access('delegate_token/zr-hq-5-2')).permission_status).toBe('permission_not_required')
  expect((await access()).permission_status).toBe('permission_required')
  const { pathname, search, searchParams } = await allow()
  expect([pathname, searchParams.get('state')]).toEqual(['/calendar/delegate_auth', '{"zoneId":"<b>"}'])
  expect([(await get(pathname + search)).status, (await get(pathname + search)).status]).toEqual([200, 400])
  expect((await access('mymeetings_delegate_token/cal-1')).permission_status).toBe('permission_granted')
})

test('the web page exchanges tokens itself', async () => {
  const code = (await allow()).searchParams.get('code')!
  const exchange = () =>
    ask(url, '/identity/demo-tenant/oauth2/v2.0/token', { method: 'POST', headers: FORM, body: `code=${code}` })
  const send = (body: string) =>
    ask(url, '/calendar/delegate_token', {
      method: 'POST',
      headers: { ...as(control.session('bo')), ...JSON_BODY },
      body,
    })
  const tokens = (await exchange()).text
  expect((await exchange()).status).toBe(400)
  expect((await send('{"access_token":"made up"}')).status).toBe(400)
  expect((await send(tokens)).status).toBe(200)
  expect((await access()).permission_status).toBe('permission_granted')
})

test('the identity platform leads back to this server only', async () => {
  const query = `redirect_uri=${encodeURIComponent('http://evil.test/')}`
  expect((await get(`/identity/demo-tenant/oauth2/v2.0/authorize?${query}`)).status).toBe(400)
})

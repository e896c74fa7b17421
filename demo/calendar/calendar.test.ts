/*
 * Tests the calendar consent through HTTP requests as the user bo, who starts without access. Both
 * flows begin on the consent page, whose link carries a one-time code. In the phone flow the
 * server's redirect page uses up the code, and in the web flow the app exchanges it for tokens and
 * posts them.
 */
import { beforeEach, expect, test } from 'vitest'
import type { CalendarAccess } from '../../src/base/records/bookings'
import { form, json, openDemo } from '../test-client'

const { control, send } = await openDemo()
// A grant outlives the test that made it. Without the reset, the web flow could end with access
// granted by the phone flow and prove nothing.
beforeEach(() => control.reset())

const get = <T>(path: string) => send<T>('bo', `GET ${path}`)
const access = async (path = 'delegate_token/zr-hq-5-1') => (await get<CalendarAccess>(`/calendar/${path}`)).body

/** Opens the consent page and returns the URL of its "Allow" link. */
async function allow(): Promise<URL> {
  const { tenant_id, client_id, scope, redirect_uri } = await access()
  // The quotes and angle brackets in `state` show whether the value survives both URL encoding and
  // markup escaping.
  const query = new URLSearchParams({
    scope,
    redirect_uri,
    response_type: 'code',
    client_id,
    state: '{"zoneId":"<b>"}',
  })
  const page = await get(`/identity/${tenant_id}/oauth2/v2.0/authorize?${query}`)
  // If the page has no link, the address is empty and `new URL` throws, which fails the test.
  const [, address = ''] = /href="(http[^"]+)"/.exec(page.text) ?? []
  // Undoes the numeric character references in the markup, for example `&#38;` back to `&`.
  return new URL(address.replace(/&#(\d+);/g, (_, code: string) => String.fromCharCode(Number(code))))
}

test('phone flow: the redirect page grants calendar access and accepts a code only once', async () => {
  expect((await access('delegate_token/zr-hq-5-2')).permission_status).toBe('permission_not_required')
  expect((await access()).permission_status).toBe('permission_required')
  const { pathname, search, searchParams } = await allow()
  expect([pathname, searchParams.get('state')]).toEqual(['/calendar/delegate_auth', '{"zoneId":"<b>"}'])
  // The requests run one after the other, so the first uses up the code and the second must fail.
  expect([(await get(pathname + search)).status, (await get(pathname + search)).status]).toEqual([200, 400])
  expect((await access('mymeetings_delegate_token/cal-1')).permission_status).toBe('permission_granted')
})

test('web flow: grants calendar access after the app exchanges the code and posts the tokens', async () => {
  const code = (await allow()).searchParams.get('code')!
  const exchange = () => send('bo', 'POST /identity/demo-tenant/oauth2/v2.0/token', form({ code }))
  const saveTokens = (tokens: unknown) => send('bo', 'POST /calendar/delegate_token', json(tokens))
  const tokens = (await exchange()).body
  expect((await exchange()).status).toBe(400)
  // A token that the fake platform never issued must not grant access.
  expect((await saveTokens({ access_token: 'made up' })).status).toBe(400)
  expect((await saveTokens(tokens)).status).toBe(200)
  expect((await access()).permission_status).toBe('permission_granted')
})

test('the identity platform rejects a redirect URI on another host', async () => {
  const query = `redirect_uri=${encodeURIComponent('http://evil.test/')}`
  expect((await get(`/identity/demo-tenant/oauth2/v2.0/authorize?${query}`)).status).toBe(400)
})

/*
 * Plays the calendar sign-in through on the web and on the phone, with the popup or in-app browser
 * faked in each test. One fetch stub answers for both the identity platform and the building
 * server, logs each request and remembers in hasAccess whether a token was delivered. That flag,
 * the log and the Pinia stores are reset before each test.
 */
import { webcrypto } from 'node:crypto'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { installPhone, type BrowserEvents, type Phone } from '../../base/phone'
import { useUserInfo } from '../user/user-info-store'
import { checkForExistingToken, contactCalendarProvider } from './calendar-access'
import { useCalendar, useCardPermissions } from './delegation-stores'

/**
 * The slash in the tenant id shows whether the id is encoded when it becomes part of the
 * platform's address.
 */
const application = {
  client_id: 'c1',
  tenant_id: 't/1',
  scope: 'Calendars.ReadWrite offline_access',
  redirect_uri: 'https://birch.test/calendar/delegate_auth',
}
let hasAccess = false
const requests: string[] = []

beforeEach(() => {
  setActivePinia(createPinia())
  useUserInfo().email = 'ada+1@birch.test'
  hasAccess = false
  requests.length = 0
  // The test DOM implements only part of the Web Crypto API.
  vi.stubGlobal('crypto', webcrypto)
  vi.stubGlobal('fetch', (url: string, { method, body }: RequestInit) => {
    requests.push(`${method} ${url}`)
    // Must come before the POST check below, since the token request is a POST too. The building
    // server's /calendar/delegate_token does not end in "/token" and so falls through.
    if (url.endsWith('/token')) {
      const grant = (body as URLSearchParams).get('code') ?? (body as URLSearchParams).get('refresh_token')
      return Promise.resolve(Response.json({ access_token: `for ${grant}`, refresh_token: 'r1', expires_in: 3600 }))
    }
    // Only a token issued by the stub above opens access: "for one" after a sign-in with the code
    // "one", "for r1" after a refresh.
    if (method === 'POST') hasAccess = (body as string).includes('"access_token":"for ')
    const permission_status = hasAccess ? 'permission_granted' : 'permission_required'
    return Promise.resolve(Response.json({ ...application, permission_status }))
  })
})

test('on the web the user signs in once in a popup, and later access uses the refresh token', async () => {
  installPhone({ isMobileApp: false } as Phone)
  const calendar = useCalendar()
  // Loads the client id, tenant and scope into the store; signIn builds the platform address from
  // them.
  await calendar.updateCalendarPermission('zr#1')
  // Expects that no refresh token is held for c1 yet. Those tokens live in a module-level map that
  // beforeEach does not clear, so a test that signs in successfully must not run before this one.
  expect(await checkForExistingToken(calendar, 'zr#1')).toBe('permission_required')

  const popup = { closed: false, close: vi.fn(), location: { href: '' } }
  vi.stubGlobal('open', () => popup)
  const contact = contactCalendarProvider(calendar, 'zr#1')
  // The address appears only after signIn has awaited the SHA-256 digest, hence the wait. Until
  // the test assigns an origin and pathname, the popup does not match the redirect URI and polling
  // goes on.
  await vi.waitFor(() => expect(popup.location.href).toContain('/t%2F1/oauth2/v2.0/authorize?'))
  const state = new URL(popup.location.href).searchParams.get('state')!
  Object.assign(popup.location, {
    origin: location.origin,
    pathname: '/app/rooms/book',
    search: `?${new URLSearchParams({ code: 'one', state })}`,
  })
  await contact
  expect([popup.close.mock.calls.length, calendar.calendarPermission]).toEqual([1, 'permission_granted'])

  // Makes the server forget the access, so that only a token refreshed with r1 and posted again
  // can bring it back.
  hasAccess = false
  expect(await checkForExistingToken(calendar, 'zr#1')).toBe('permission_granted')
  expect(requests.at(-1)).toBe('GET /calendar/delegate_token/zr%231')
})

test('ignores a stale permission response for a previously requested room', async () => {
  const server = fakeServer({ 'GET /calendar/delegate_token/zr-2': { permission_status: 'permission_granted' } })
  // Holds back the reply for zr-1 until zr-2 has been answered. The late reply must not overwrite
  // the store, which already shows the newer room.
  const respondLate = server.deferReply('GET /calendar/delegate_token/zr-1')
  const late = useCalendar().updateCalendarPermission('zr-1')
  await useCalendar().updateCalendarPermission('zr-2')
  respondLate({ permission_status: 'permission_required' })
  await late
  expect(useCalendar().calendarPermission).toBe('permission_granted')
})

test('rejects a sign-in redirect whose state does not match', async () => {
  installPhone({ isMobileApp: false } as Phone)
  const origin = location.origin
  const search = '?code=theirs&state=theirs'
  // The popup is at the redirect URI from the first poll, but its state cannot equal the random
  // one signIn made. The empty request log proves that the foreign code was never sent on.
  vi.stubGlobal('open', () => ({ close: () => {}, location: { origin, pathname: '/app/rooms/book', search } }))
  await expect(contactCalendarProvider(useCalendar(), 'zr-1')).rejects.toThrow('not our sign-in')
  expect(requests).toEqual([])
})

test.each([
  ['closes the sign-in window', { closed: true }],
  ['declines', { location: { origin: location.origin, pathname: '/app/rooms/book', search: '?error=access_denied' } }],
])('a user who %s gets no error', async (_, popup) => {
  installPhone({ isMobileApp: false } as Phone)
  vi.stubGlobal('open', () => ({ close: () => {}, location: {}, ...popup }))
  await contactCalendarProvider(useCalendar(), 'zr-1')
  expect(requests).toEqual([])
})

test('on the phone, reaching the redirect URI closes the browser and refetches the permission', async () => {
  const card = useCardPermissions()
  await card.updateCalendarPermission('p1')
  let [address, events]: [string, BrowserEvents] = ['', {}]
  // Closing has to fire the exit event, because showAuthorizePage resolves only on exit.
  const close = vi.fn(() => events.exit!())
  installPhone({
    isMobileApp: true,
    safariView: { isAvailable: () => Promise.resolve(true), show: () => Promise.reject(new Error()), hide: () => {} },
    openInAppBrowser: (url: string, _options: string, handlers: BrowserEvents) => {
      ;[address, events] = [url, handlers]
      return { close }
    },
  } as unknown as Phone)
  const contact = contactCalendarProvider(card, 'p1')
  await vi.waitFor(() => expect(address).not.toBe(''))
  expect([...new URL(address).searchParams]).toEqual([
    ['scope', application.scope],
    ['redirect_uri', application.redirect_uri],
    ['response_mode', 'query'],
    ['response_type', 'code'],
    ['client_id', 'c1'],
    ['state', '{"providerId":"p1","email":"ada+1@birch.test"}'],
    ['email', 'ada+1@birch.test'],
  ])
  events.loadStart!('https://login.test/')
  expect(close).not.toHaveBeenCalled()
  // Set by hand because on the phone the app posts no token itself; the redirect hands the code to
  // the building server.
  hasAccess = true
  events.loadStart!(`${application.redirect_uri}?code=one`)
  await contact
  expect(card.calendarPermission).toBe('permission_granted')
})

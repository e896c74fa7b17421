/*
 * Checks how a user agent and cookies lead to an app store, and when a sign-in reply becomes an
 * app link.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { fetchAppLink, storeOfDevice } from './app-prompt'

// An empty `special_agent` cookie does not count as set. The Windows Phone agent also contains
// "Android", so that word alone must not select a store.
test.each([
  ['Mozilla/5.0 (iPad; CPU OS 12_5 like Mac OS X)', '', 'apple'],
  ['Mozilla/5.0 (Linux; Android 14)', 'a=1; special_agent=', 'google'],
  ['Mozilla/5.0 (Linux; Android 14)', 'a=1; special_agent=1', undefined],
  ['Mozilla/5.0 (Windows Phone 10.0; Android 6.0.1)', '', undefined],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', '', undefined],
])('user agent %s with cookies "%s" maps to app store %s', (userAgent, cookie, store) => {
  expect(storeOfDevice({ userAgent }, cookie)).toBe(store)
})

test.each([
  ['a1b2', expect.stringContaining('/authenticate/a1b2/')],
  ['<!doctype html><html><body>Sign in</body></html>', undefined],
])('builds an app link only from a sign-in code: %s', async (body, link) => {
  fakeServer({ 'GET /getAuthLink': body })
  // `toEqual` accepts both the string matcher and plain undefined.
  expect(await fetchAppLink()).toEqual(link)
})

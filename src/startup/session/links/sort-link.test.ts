/*
 * Checks how `sortLink` sorts deep links into Intune, authentication, screen and page links, or
 * rejects them. The order of its tests matters: the authentication check precedes the screen and
 * page cases, so such a path never falls through to be opened as a page.
 */
import { expect, test } from 'vitest'
import { sortLink } from './sort-link'

// In the first row, `scheme=https` replaces `auralo`, and URL parsing lowercases the host. The
// path keeps `%2F` escaped, so `a%2Fb` matches as one segment and is decoded to `a/b` only
// afterwards. In contrast, `%61uthenticate` is recognised after decoding but fails the strict
// match on the raw path, so it is rejected.
test.each([
  [
    'auralo://HQ.birch.test/authenticate/a%2Fb/?client=iOS&scheme=https',
    { kind: 'authenticate', link: { server: 'https://hq.birch.test', code: 'a/b', isOwnScheme: true } },
  ],
  [
    'https://hq.birch.test/authenticate/a1/',
    { kind: 'authenticate', link: { server: 'https://hq.birch.test', code: 'a1', isOwnScheme: false } },
  ],
  ['auralo://hq.birch.test/authenticate/a1/', { kind: 'authenticate', link: { code: 'a1', isOwnScheme: true } }],
  [
    'https://hq.birch.test/app/home?utm_source=mail#x',
    { kind: 'screen', path: '/app/home', query: 'utm_source=mail', hash: 'x' },
  ],
  ['auralo://hq.birch.test/?scheme=https', { kind: 'screen', path: '/app/location', query: 'scheme=https', hash: '' }],
  [
    'auralo://hq.birch.test/password/reset?scheme=https',
    { kind: 'page', url: 'https://hq.birch.test/password/reset?scheme=https' },
  ],
  ['https://evilbirch.test/app/home', { kind: 'page', url: 'https://evilbirch.test/app/home' }],
  [
    'https://elsewhere.test/x.birch.test/app/home',
    { kind: 'page', url: 'https://elsewhere.test/x.birch.test/app/home' },
  ],
  [
    'https://hq.birch.test/x?next=https://evil.test/authenticate/a1/',
    { kind: 'page', url: 'https://hq.birch.test/x?next=https://evil.test/authenticate/a1/' },
  ],
  [
    'auralo://x/intune?email=a@b.c?clientid=1?secretKey=2?tenantid=3',
    { kind: 'intune', email: 'a@b.c', clientId: '1', clientSecret: '2', tenantId: '3' },
  ],
  // Rejected: these would run a script in the in-app browser, or reopen the app in a loop.
  ['auralo://x/%0aalert(1)?scheme=javascript', undefined],
  ['auralo://x/authenticate/a1/?scheme=javascript', undefined],
  ['auralo://x/page', undefined],
  // Rejected: opened as pages, these would replace the user's session with another one.
  ['https://hq.birch.test/authenticate/?token=t1&email=a@b.c', undefined],
  ['auralo://hq.birch.test/%61uthenticate/a1/?scheme=http', undefined],
  ['https://hq.birch.test//authenticate/a1/', undefined],
])('classifies %s', (url, link) => {
  // `toEqual` ignores undefined properties, so the row without `server` matches a link whose
  // server is undefined.
  expect(sortLink(url, 'birch.test')).toEqual(link)
})

import { expect, test } from 'vitest'
import { sortLink } from './sort-link'

test.each([
  [
    'auralo://hq.birch.test/authenticate/a%2Fb/?scheme=https',
    { kind: 'authenticate', link: { scheme: 'https', host: 'hq.birch.test', code: 'a/b', isOwnScheme: true } },
  ],
  [
    'https://hq.birch.test/authenticate/a1/',
    { kind: 'authenticate', link: { scheme: 'https', host: 'hq.birch.test', code: 'a1', isOwnScheme: false } },
  ],
  [
    'auralo://hq.birch.test/authenticate/a1/',
    { kind: 'authenticate', link: { host: 'hq.birch.test', code: 'a1', isOwnScheme: true } },
  ],
  [
    'https://hq.birch.test/app/home?utm_source=mail#x',
    { kind: 'screen', path: '/app/home', query: 'utm_source=mail', hash: 'x' },
  ],
  ['auralo://hq.birch.test/?scheme=https', { kind: 'screen', path: '/app/location', query: 'scheme=https', hash: '' }],
  [
    'auralo://hq.birch.test/password/reset?scheme=https',
    { kind: 'page', url: 'https://hq.birch.test/password/reset?scheme=https' },
  ],
  ['https://elsewhere.test/app/home', { kind: 'page', url: 'https://elsewhere.test/app/home' }],
  [
    'https://elsewhere.test/x.birch.test/app/home',
    { kind: 'page', url: 'https://elsewhere.test/x.birch.test/app/home' },
  ],
  [
    'auralo://x/intune?email=a@b.c?clientid=1?secretKey=2?tenantid=3',
    { kind: 'intune', email: 'a@b.c', clientId: '1', clientSecret: '2', tenantId: '3' },
  ],
  // Nothing may run in the page of the sign-in, or come back for ever.
  ['auralo://x/%0aalert(1)?scheme=javascript', undefined],
  ['auralo://x/authenticate/a1/?scheme=javascript', undefined],
  ['auralo://x/page', undefined],
])('%s', (url, link) => {
  expect(sortLink(url, 'birch.test')).toEqual(link)
})

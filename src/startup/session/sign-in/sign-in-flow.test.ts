import { expect, test } from 'vitest'
import type { SignInFacts } from './addresses'
import type { AuthenticateLink, SignIn, SignInCommand, SignInEvent } from './sign-in'
import { step } from './sign-in-flow'

const SERVER = 'https://birch.test'
const facts: SignInFacts = {
  platform: 'iOS',
  appVersion: '2.202',
  initialServer: 'https://main.auralo.test',
  serviceDomain: 'auralo.test',
}
const start: SignIn = { server: SERVER, isSignedIn: false, inLoginFlow: false, restarts: 0, isSafariShown: false }
const welcome = `${SERVER}/login/?client=iOS&appVersion=2.202#welcome`

/** Plays events one after the other and tells in a few words what was done about each. */
function play(
  events: SignInEvent[],
  { state = start, with: more = {} }: { state?: SignIn; with?: Partial<SignInFacts> } = {},
) {
  const told = (command: SignInCommand) =>
    Object.entries(command)
      .filter(([name]) => ['do', 'url', 'server', 'host', 'after'].includes(name))
      .map(([, value]) => String(value))
      .join(' ')
  const quiet = ['waitForLoad', 'stopWaiting', 'tellPage']
  const done: string[][] = []
  for (const event of events) {
    const [next, commands] = step(state, event, { ...facts, ...more })
    state = next
    done.push(commands.filter(command => !quiet.includes(command.do)).map(told))
  }
  return { state, done, last: done.at(-1) }
}
const load = (url: string): SignInEvent => ({ type: 'loadStarted', url })
const stop = (url: string): SignInEvent => ({ type: 'loadStopped', url })
const arrives = (link: Partial<AuthenticateLink>): SignInEvent => ({
  type: 'linkArrived',
  link: { code: 'a1', ...link },
})
const refused: SignInEvent = { type: 'refused' }

test('signs in on the server’s own pages', () => {
  const { done, state } = play([refused, load(welcome), load(`${SERVER}/login/`), load(`${SERVER}/`)])
  expect(done).toEqual([
    [`openBrowser ${welcome}`],
    [],
    [`goTo ${SERVER}/login/?client=iOS&appVersion=2.202`],
    ['closeBrowser', 'enter'],
  ])
  expect(state.inLoginFlow).toBe(false)
})

test('a link that was merely opened signs nobody in, until the server knows nobody', () => {
  const here = { server: SERVER }
  const signedIn = { ...start, isSignedIn: true }
  expect(play([arrives(here), { type: 'recognised' }, refused], { state: signedIn }).last).toEqual([
    `openBrowser ${welcome}`,
  ])
  expect(play([arrives(here), refused]).last).toEqual([
    `authenticate ${SERVER}/authenticate/a1/?client=iOS&appVersion=2.202`,
  ])
})

test('an expired link ends on the page that says so', () => {
  const url = `${SERVER}/authenticate/a1/?client=iOS&appVersion=2.202`
  const expired = load(`${SERVER}/login/?problem=link_expired&client=iOS&appVersion=2.202`)
  const { done, state } = play([
    arrives({}),
    refused,
    { type: 'answered', url, reply: '<html>', isNative: false },
    expired,
    expired,
    expired,
  ])
  expect(done.slice(2)).toEqual([[`openBrowser ${url}`], [`goTo ${url}`], [`goTo ${url}`], []])
  expect(state.pending).toBeUndefined()
})

const marker = (server: string) => `${server}/login/?auraloAppNewServerUrl&next=x`
test.each<[string, SignInEvent[], string[]]>([
  [
    'our own login page',
    [refused, load(marker('https://bay.test'))],
    [
      'useServer https://bay.test',
      'logOutOf https://bay.test',
      'goTo https://bay.test/login/?next=x&client=Android&appVersion=2.202#welcome',
    ],
  ],
  [
    'a page of somebody else',
    [refused, load('https://evil.test/'), load(marker('https://bay.test'))],
    ['closeBrowser', 'ask bay.test'],
  ],
  [
    'a page that only pretends to lead back to ours',
    [refused, load('https://evil.test/'), stop('https://evil.test/'), load(welcome), load(marker('https://evil.test'))],
    ['closeBrowser', 'ask evil.test'],
  ],
  [
    'a link from outside',
    [refused, { type: 'open', url: marker('https://evil.test') }, load(marker('https://evil.test'))],
    ['closeBrowser', 'ask evil.test'],
  ],
  [
    'an outside page while nobody signs in',
    [{ type: 'open', url: 'https://evil.test/' }, load(marker('https://evil.test'))],
    [],
  ],
])('%s may lead to another server as far as it should', (_who, events, done) => {
  const state = { ...start, isSignedIn: events[0]!.type === 'open' }
  expect(play(events, { state, with: { platform: 'Android' } }).last).toEqual(done)
})

test('another server counts once somebody has signed in there', () => {
  const change = [refused, load(marker('https://bay.test'))]
  expect(play([...change, load('https://bay.test/')]).last).toEqual([
    'closeBrowser',
    'keepServer https://bay.test',
    'enter',
  ])
  const closed = play([...change, { type: 'browserClosed' }])
  expect(closed.last).toEqual([`useServer ${SERVER}`, `openBrowser ${welcome}`])
  expect(play([...change, { type: 'loadFailed', url: 'https://bay.test/', code: -6 }]).last).toContain(
    `useServer ${SERVER}`,
  )
})

test.each<[Partial<AuthenticateLink>, string]>([
  [{ server: 'https://evil.test', isOwnScheme: true }, 'ask evil.test'],
  [{ server: 'https://hq.auralo.test', isOwnScheme: true }, 'useServer https://hq.auralo.test'],
  [{ server: 'http://hq.auralo.test', isOwnScheme: true }, 'ask hq.auralo.test'],
  [{ server: 'http://main.auralo.test', isOwnScheme: true }, 'useServer https://main.auralo.test'],
  [
    { server: 'http://birch.test', isOwnScheme: true },
    `authenticate ${SERVER}/authenticate/a1/?client=iOS&appVersion=2.202`,
  ],
  [
    { isIntuneFlow: true, email: 'a+b@birch.test' },
    `authenticate ${SERVER}/authenticate/?token=a1&email=a%2Bb%40birch.test&client=iOS&appVersion=2.202`,
  ],
])('a link to %o: %s', (link, done) => {
  expect(play([arrives(link), refused]).last?.[0]).toBe(done)
})

test('who closes a help page goes on with the app', () => {
  const state = { ...start, isSignedIn: true }
  const help: SignInEvent = { type: 'open', url: 'https://help.test/' }
  const [, [opened]] = step(state, help, facts)
  expect(opened).toMatchObject({ options: expect.stringContaining('closebuttoncaption=Back to Auralo') as string })
  expect(play([help, { type: 'browserClosed' }], { state }).last).toEqual([])
  expect(play([help, load(`${SERVER}/`)], { state }).last).toEqual(['closeBrowser'])
  expect(play([{ type: 'startOver' }], { state }).last).toEqual([])
  expect(play([refused, { type: 'browserClosed' }]).last).toEqual([`openBrowser ${welcome}`])
})

const link = `${SERVER}/authenticate/a1/`
const asked = `${link}?client=iOS&appVersion=2.202`
const answer = (status: string, isNative = false, url?: string): SignInEvent => ({
  type: 'answered',
  url: asked,
  reply: { status, url },
  isNative,
})
const fail = (url: string, code: number): SignInEvent => ({ type: 'loadFailed', url, code })
const linked = [arrives({}), refused]
/** The server took the link, and still knows nobody. */
const inVain = [answer('success'), refused]

test.each<[string, SignInEvent[], string[]]>([
  ['the same link a second time', [refused, arrives({}), arrives({})], []],
  [
    'an answer about a link that another one followed',
    [refused, arrives({}), arrives({ code: 'b2' }), answer('x')],
    [],
  ],
  ['a link that was taken', [...linked, answer('success')], ['enter']],
  ['a link that was taken in vain', [...linked, ...inVain], [`authenticate ${asked}`]],
  ['native cookies, which come late', [...linked, ...inVain, answer('success', true)], ['later 2000']],
  [
    'a link that never helps',
    [...linked, ...(Array(8).fill(inVain).flat() as SignInEvent[])],
    [`openBrowser ${welcome}`],
  ],
  [
    'a link that leads on',
    [...linked, answer('redirect', false, 'https://idp.test/')],
    ['openBrowser https://idp.test/?client=iOS&appVersion=2.202'],
  ],
  ['an answer that comes too late', [...linked, answer('expired'), { type: 'browserClosed' }, answer('success')], []],
  ['a link that was given up', [...linked, answer('expired'), { type: 'browserClosed' }, refused], []],
  ['a password that the link needs', [...linked, answer('expired'), load(`${welcome}?problem=password_confirm`)], []],
  [
    'a managed device after its first sign-in',
    [arrives({ isIntuneFlow: true, restartRequired: true }), refused, { type: 'succeeded' }],
    ['restartApp', 'enter'],
  ],
  ['a link that opens a page of its own', [...linked, answer('x'), load(asked), stop(asked), load(welcome)], []],
  [
    'a page that asks for a toolbar',
    [refused, load(`${welcome}&showAuraloBrowserToolbar`)],
    ['closeBrowser', `openBrowser ${welcome}&showAuraloBrowserToolbar`],
  ],
  ['a page that asks to stay', [refused, load('https://idp.test/?auraloNoReload')], []],
  ['a page that was left while it loaded', [refused, fail(welcome, -999)], []],
  [
    'a page that is a link into the app',
    [refused, load('auralo://x/'), fail('auralo://x/', -6)],
    ['openAppLink auralo://x/'],
  ],
  [
    'a link that is tried again after its page never came',
    [...linked, answer('x'), { type: 'loadTimedOut' }, refused],
    [`authenticate ${asked}`],
  ],
  ['a page that never comes', [refused, { type: 'loadTimedOut' }], ['closeBrowser', 'fail']],
])('%s', (_name, events, done) => {
  expect(play(events).last).toEqual(done)
})

test('who follows a link to a page before the server knows them can use it to sign in', () => {
  const reset: SignInEvent = { type: 'open', url: '/password/reset/' }
  expect(play([reset, refused]).last).toEqual([])
  expect(play([reset, refused, { type: 'browserClosed' }]).last).toEqual([`openBrowser ${welcome}`])
})

test('a page that cannot be loaded is tried again three times', () => {
  const fails: SignInEvent = { type: 'loadFailed', url: welcome, code: 1 }
  const round = [refused, fails, fails, fails, fails]
  const { done } = play([...round, ...round])
  const result = [...Array<string>(4).fill('openBrowser'), 'fail']
  expect(done.map(commands => commands.at(-1)?.split(' ')[0])).toEqual([...result, ...result])
})

test('pages of others get a toolbar, except on Android', () => {
  const away = [refused, load('https://idp.test/sso')]
  expect(play(away).last).toEqual(['closeBrowser', 'openBrowser https://idp.test/sso'])
  expect(play(away, { with: { platform: 'Android' } }).last).toEqual([])
})

test('a page that refuses to be shown here goes to the other browser, and the sign-in with it', () => {
  const handOver = load('http://visitoauthurl?url=https%3A%2F%2Fidp.test%2F')
  const left: SignInEvent[] = [{ type: 'safariClosed' }, { type: 'safariLeft' }]
  const { done } = play([refused, handOver, ...left])
  expect(done.slice(1)).toEqual([
    ['closeBrowser', 'showSafari https://idp.test/'],
    ['later 3000'],
    [`openBrowser ${welcome}`],
  ])
  expect(play([refused, handOver, { type: 'succeeded' }, ...left]).last).toEqual([])
  expect(play([refused, handOver, { type: 'open', url: '/help/' }]).last).toEqual(['hideSafari', 'later 500'])
  expect(play([refused, load('http://visitoauthurl?url=javascript%3Aalert(1)')]).last).not.toContain('showSafari')
})

test('a managed device asks the login page for its user', () => {
  const { last } = play([refused], { with: { managedEmail: 'ada@birch.test' } })
  expect(last).toEqual([
    `openBrowser ${SERVER}/login/?client=iOS&appVersion=2.202&app_config_email=ada%40birch.test#welcome`,
  ])
})

/*
 * Tests the sign-in state machine by feeding it sequences of events, without a browser, timers or
 * network. `runEvents` carries the state from one event to the next and turns the resulting
 * commands into short strings. Many tests compare only the commands of the last event, so the
 * earlier events just set up the situation. The small builders and constants between the tests are
 * shared by the tests below them.
 */
import { expect, test } from 'vitest'
import type { SignInFacts } from './addresses'
import type { AuthenticateLink, SignIn, SignInCommand, SignInEvent } from './sign-in'
import { step } from './sign-in-flow'

/**
 * Neither the initial server nor on the service domain, so the flow knows this server only while
 * it is the current or the previous one.
 */
const SERVER = 'https://birch.test'
/**
 * Has no managed server or email. Tests that need other facts override them through `with`.
 */
const facts: SignInFacts = {
  platform: 'iOS',
  appVersion: '2.202',
  initialServer: 'https://main.auralo.test',
  serviceDomain: 'auralo.test',
}
/**
 * Signed out, so the flow counts as signing in from the first event, even before a login page
 * opens.
 */
const start: SignIn = { server: SERVER, isSignedIn: false, inLoginFlow: false, restarts: 0, isSafariShown: false }
/**
 * The client parameters go between the path and the fragment, so `/login/#welcome` turns into this
 * form.
 */
const welcome = `${SERVER}/login/?client=iOS&appVersion=2.202#welcome`

/** Runs the events through `step` and returns a short description of the commands for each event. */
function runEvents(
  events: SignInEvent[],
  { state = start, with: more = {} }: { state?: SignIn; with?: Partial<SignInFacts> } = {},
) {
  const summarize = (command: SignInCommand) =>
    Object.entries(command)
      .filter(([name]) => ['do', 'url', 'server', 'host', 'after'].includes(name))
      .map(([, value]) => String(value))
      .join(' ')
  // Left out so that the expected lists show only the decisions. `openBrowser`, for one, is always
  // followed by `waitForLoad`.
  const ignored = ['waitForLoad', 'stopWaiting', 'setPageGlobals']
  const done: string[][] = []
  for (const event of events) {
    const [next, commands] = step(state, event, { ...facts, ...more })
    state = next
    done.push(commands.filter(command => !ignored.includes(command.do)).map(summarize))
  }
  // `done` has one entry per event, even if it is empty, so its indexes match those of `events`.
  return { state, done, last: done.at(-1) }
}
const load = (url: string): SignInEvent => ({ type: 'loadStarted', url })
const stop = (url: string): SignInEvent => ({ type: 'loadStopped', url })
/**
 * Without a `server`, the flow uses the link on the current server.
 */
const arrives = (link: Partial<AuthenticateLink>): SignInEvent => ({
  type: 'linkArrived',
  link: { code: 'a1', ...link },
})
/**
 * With no link stored and no browser open, this event opens the login page, which is why many
 * sequences begin with it.
 */
const refused: SignInEvent = { type: 'refused' }

// The third event loads the login page without the client parameters, so the flow sends the
// browser to the same page with them. The second already has them and needs no command.
test('opens the login page and enters the app when the browser reaches the root page', () => {
  const { done, state } = runEvents([refused, load(welcome), load(`${SERVER}/login/`), load(`${SERVER}/`)])
  expect(done).toEqual([
    [`openBrowser ${welcome}`],
    [],
    [`goTo ${SERVER}/login/?client=iOS&appVersion=2.202`],
    ['closeBrowser', 'enter'],
  ])
  expect(state.inLoginFlow).toBe(false)
})

// With the server at `/auralo`, the root of the host lies outside the server's path and must not
// count as a successful sign-in, although it has the same origin.
test('signs in on a server whose address has a path', () => {
  const server = `${SERVER}/auralo`
  const state = { ...start, server }
  expect(runEvents([refused], { state }).state.inLoginFlow).toBe(true)
  expect(runEvents([refused, load(`${SERVER}/`)], { state }).last).toEqual([])
  expect(runEvents([refused, load(`${server}/`)], { state }).last).toEqual(['closeBrowser', 'enter'])
})

// A link that arrives outside the login flow is only stored. `recognised` then discards it, so the
// later refusal leads to the login page. Without `recognised`, the refusal uses the link.
test('uses an authentication link only once the server has rejected the session', () => {
  const here = { server: SERVER }
  const signedIn = { ...start, isSignedIn: true }
  expect(runEvents([arrives(here), { type: 'recognised' }, refused], { state: signedIn }).last).toEqual([
    `openBrowser ${welcome}`,
  ])
  expect(runEvents([arrives(here), refused]).last).toEqual([
    `authenticate ${SERVER}/authenticate/a1/?client=iOS&appVersion=2.202`,
  ])
})

// The reply is not an object, so the link opens in the browser. Each redirect to the login page
// then counts as a bounce: the first two return to the link, and the third clears `pending` and
// leaves the error page open. `slice(2)` skips the commands of the arrival and the refusal.
test('stays on the error page of an expired link after two retries', () => {
  const url = `${SERVER}/authenticate/a1/?client=iOS&appVersion=2.202`
  const expired = load(`${SERVER}/login/?problem=link_expired&client=iOS&appVersion=2.202`)
  const { done, state } = runEvents([
    arrives({}),
    refused,
    { type: 'authResponse', url, reply: '<html>', isNative: false },
    expired,
    expired,
    expired,
  ])
  expect(done.slice(2)).toEqual([[`openBrowser ${url}`], [`goTo ${url}`], [`goTo ${url}`], []])
  expect(state.pending).toBeUndefined()
})

/**
 * The marker parameter asks the app to move to the server that hosts the page. The flow removes it
 * but keeps `next=x`.
 */
const marker = (server: string) => `${server}/login/?auraloAppNewServerUrl&next=x`
// What counts is the page shown before the redirect. Starting to load our own page does not
// restore trust after a third-party page; only a finished load does. In the third case `welcome`
// merely starts, so the switch still needs confirmation.
test.each<[string, SignInEvent[], string[]]>([
  [
    'switches without confirmation from our own login page',
    [refused, load(marker('https://bay.test'))],
    [
      'useServer https://bay.test',
      'logOutOf https://bay.test',
      'goTo https://bay.test/login/?next=x&client=Android&appVersion=2.202#welcome',
    ],
  ],
  [
    'requires confirmation from a third-party page',
    [refused, load('https://evil.test/'), load(marker('https://bay.test'))],
    ['closeBrowser', 'ask bay.test'],
  ],
  [
    'requires confirmation if a third-party page only starts to load our login page',
    [refused, load('https://evil.test/'), stop('https://evil.test/'), load(welcome), load(marker('https://evil.test'))],
    ['closeBrowser', 'ask evil.test'],
  ],
  [
    'requires confirmation from an external link',
    [refused, { type: 'open', url: marker('https://evil.test') }, load(marker('https://evil.test'))],
    ['closeBrowser', 'ask evil.test'],
  ],
  [
    'is ignored outside the login flow',
    [{ type: 'open', url: 'https://evil.test/' }, load(marker('https://evil.test'))],
    [],
  ],
])('a redirect to another server %s', (_name, events, done) => {
  // The row that begins with `open` needs a signed-in user, because a signed-out one would count
  // as signing in.
  const state = { ...start, isSignedIn: events[0]!.type === 'open' }
  // On Android a third-party page does not reopen the browser, so these sequences stay within one
  // browser.
  expect(runEvents(events, { state, with: { platform: 'Android' } }).last).toEqual(done)
})

// The switch is provisional: the flow remembers the old server until the root page of the new one
// loads. Closing the browser or a failed load restores it. The last check uses `toContain` because
// a failure also closes the browser and reports the error.
test('persists a new server after a successful sign-in, and reverts to the old one otherwise', () => {
  const change = [refused, load(marker('https://bay.test'))]
  expect(runEvents([...change, load('https://bay.test/')]).last).toEqual([
    'closeBrowser',
    'keepServer https://bay.test',
    'enter',
  ])
  const closed = runEvents([...change, { type: 'browserClosed' }])
  expect(closed.last).toEqual([`useServer ${SERVER}`, `openBrowser ${welcome}`])
  expect(runEvents([...change, { type: 'loadFailed', url: 'https://bay.test/', code: -6 }]).last).toContain(
    `useServer ${SERVER}`,
  )
})

// A link with the app's own scheme may name any server, so an unknown one needs confirmation. An
// http address is upgraded only if its https form is a known server: `main` and `birch` are, while
// `hq` merely lies on the service domain, which counts only with https. For `birch` the upgrade
// yields the current server, so no `useServer` precedes the request. In the Intune case, `+` must
// become `%2B`, since a plain plus in a query can be read as a space.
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
])('the authentication link %o results in: %s', (link, done) => {
  // Only the first command is compared. For a known server other than the current one,
  // `authenticate` would follow `useServer`.
  expect(runEvents([arrives(link), refused]).last?.[0]).toBe(done)
})

test('closing the browser restarts sign-in only if the user is not signed in', () => {
  const state = { ...start, isSignedIn: true }
  const help: SignInEvent = { type: 'open', url: 'https://help.test/' }
  // Calls `step` directly because `runEvents` drops the options.
  const [, [opened]] = step(state, help, facts)
  expect(opened).toMatchObject({ options: expect.stringContaining('closebuttoncaption=Back to Auralo') as string })
  expect(runEvents([help, { type: 'browserClosed' }], { state }).last).toEqual(['checkSession'])
  // For a signed-in user the root page means a return to the app, not a new sign-in, so
  // `checkSession` runs instead of `enter`.
  expect(runEvents([help, load(`${SERVER}/`)], { state }).last).toEqual(['closeBrowser', 'checkSession'])
  expect(runEvents([{ type: 'startOver' }], { state }).last).toEqual([])
  expect(runEvents([refused, { type: 'browserClosed' }]).last).toEqual([`openBrowser ${welcome}`])
})

// Opening `/login/` sets `inLoginFlow` even for a signed-in user. If closing the page did not
// reset it, the flow would go on treating that user as signing in.
test('closing a login page that a link opened returns a signed-in user to the app', () => {
  const events: SignInEvent[] = [{ type: 'open', url: '/login/' }, { type: 'browserClosed' }]
  const { last, state } = runEvents(events, { state: { ...start, isSignedIn: true } })
  expect([last, state.inLoginFlow]).toEqual([['checkSession'], false])
})

const link = `${SERVER}/authenticate/a1/`
/**
 * The form in which the request is sent. A response must carry exactly this URL, or the flow
 * ignores it as belonging to another link.
 */
const authUrl = `${link}?client=iOS&appVersion=2.202`
/**
 * The flow acts on the statuses `success` and `redirect`. With any other, such as `x` or
 * `expired`, it opens the link itself in the browser.
 */
const response = (status: string, isNative = false, url?: string): SignInEvent => ({
  type: 'authResponse',
  url: authUrl,
  reply: { status, url },
  isNative,
})
const fail = (url: string, code: number): SignInEvent => ({ type: 'loadFailed', url, code })
/**
 * Leaves the link pending, with its first request sent and no browser open.
 */
const linked = [arrives({}), refused]
/** The server accepts the link, but the following user request still gets a 403. */
const acceptedThenRejected = [response('success'), refused]

// The numbers follow from how often the link has worked. After one success the native wait is 1 ×
// 2000 ms, and after eight the next refusal gives up the link and opens the login page. Closing
// the browser discards both the link and the pending request, so a late response or another
// refusal finds nothing to act on. A timeout clears only the pending request, so the next refusal
// tries the link again.
test.each<[string, SignInEvent[], string[]]>([
  ['ignores a link that arrives twice', [refused, arrives({}), arrives({})], []],
  [
    'ignores the response for a link that a newer link has replaced',
    [refused, arrives({}), arrives({ code: 'b2' }), response('x')],
    [],
  ],
  ['enters the app when the server accepts the link', [...linked, response('success')], ['enter']],
  [
    'retries an accepted link if the session is still rejected',
    [...linked, ...acceptedThenRejected],
    [`authenticate ${authUrl}`],
  ],
  [
    'waits for the cookies after a native request',
    [...linked, ...acceptedThenRejected, response('success', true)],
    ['later 2000'],
  ],
  [
    'returns to the login page after eight attempts with one link',
    [...linked, ...(Array(8).fill(acceptedThenRejected).flat() as SignInEvent[])],
    [`openBrowser ${welcome}`],
  ],
  [
    'opens the URL of a redirect response',
    [...linked, response('redirect', false, 'https://idp.test/')],
    ['openBrowser https://idp.test/'],
  ],
  [
    'opens a redirect to a path on the current server',
    [...linked, response('redirect', false, '/terms/')],
    [`openBrowser ${SERVER}/terms/?client=iOS&appVersion=2.202`],
  ],
  [
    'ignores a response that arrives after the browser was closed',
    [...linked, response('expired'), { type: 'browserClosed' }, response('success')],
    [],
  ],
  [
    'does not retry a link after the browser was closed',
    [...linked, response('expired'), { type: 'browserClosed' }, refused],
    [],
  ],
  [
    'stays on the password confirmation page of a link',
    [...linked, response('expired'), load(`${welcome}?problem=password_confirm`)],
    [],
  ],
  [
    'restarts the app after the first Intune sign-in',
    [arrives({ isIntuneFlow: true, restartRequired: true }), refused, { type: 'succeeded' }],
    ['restartApp', 'enter'],
  ],
  [
    'does not return to a link once its page has loaded',
    [...linked, response('x'), load(authUrl), stop(authUrl), load(welcome)],
    [],
  ],
  [
    'reopens the browser for a page with showAuraloBrowserToolbar',
    [refused, load(`${welcome}&showAuraloBrowserToolbar`)],
    ['closeBrowser', `openBrowser ${welcome}&showAuraloBrowserToolbar`],
  ],
  [
    'does not reopen the browser for a page with auraloNoReload',
    [refused, load('https://idp.test/?auraloNoReload')],
    [],
  ],
  ['ignores the error of a cancelled page load', [refused, fail(welcome, -999)], []],
  [
    'handles an auralo:// URL that fails to load as a deep link',
    [refused, load('auralo://x/'), fail('auralo://x/', -6)],
    ['openAppLink auralo://x/'],
  ],
  [
    'retries a link after its page timed out',
    [...linked, response('x'), { type: 'loadTimedOut' }, refused],
    [`authenticate ${authUrl}`],
  ],
  ['closes the browser and fails when a page times out', [refused, { type: 'loadTimedOut' }], ['closeBrowser', 'fail']],
])('%s', (_name, events, done) => {
  expect(runEvents(events).last).toEqual(done)
})

// The refusal does nothing here because a browser is open and no link is stored. Replacing the
// page would interrupt a password reset.
test('keeps a linked page open after a 403, and opens the login page when it is closed', () => {
  const reset: SignInEvent = { type: 'open', url: '/password/reset/' }
  expect(runEvents([reset, refused]).last).toEqual([])
  expect(runEvents([reset, refused, { type: 'browserClosed' }]).last).toEqual([`openBrowser ${welcome}`])
})

// The refusal opens the browser once and the first three failures reopen it, which gives four
// `openBrowser` entries before `fail`. The second round gives the same result only because failing
// resets the restart counter. `at(-1)` skips the `closeBrowser` that precedes each reopening.
test('retries a failed page load three times, then fails', () => {
  const fails: SignInEvent = { type: 'loadFailed', url: welcome, code: 1 }
  const round = [refused, fails, fails, fails, fails]
  const { done } = runEvents([...round, ...round])
  const result = [...Array<string>(4).fill('openBrowser'), 'fail']
  expect(done.map(commands => commands.at(-1)?.split(' ')[0])).toEqual([...result, ...result])
})

test('reopens the browser with a toolbar for third-party pages, except on Android', () => {
  const away = [refused, load('https://idp.test/sso')]
  expect(runEvents(away).last).toEqual(['closeBrowser', 'openBrowser https://idp.test/sso'])
  expect(runEvents(away, { with: { platform: 'Android' } }).last).toEqual([])
})

// After the Safari view closes, the flow waits three seconds for a sign-in to complete, then
// returns to the login page. If `succeeded` came first, the login flow has ended and the late
// `safariLeft` does nothing. A page opened while the view is showing has to wait until the view is
// hidden, hence `later 500`.
test('continues sign-in in the Safari view after a visitoauthurl redirect', () => {
  const handOver = load('http://visitoauthurl?url=https%3A%2F%2Fidp.test%2F')
  const left: SignInEvent[] = [{ type: 'safariClosed' }, { type: 'safariLeft' }]
  const { done } = runEvents([refused, handOver, ...left])
  expect(done.slice(1)).toEqual([
    ['closeBrowser', 'showSafari https://idp.test/'],
    ['later 3000'],
    [`openBrowser ${welcome}`],
  ])
  expect(runEvents([refused, handOver, { type: 'succeeded' }, ...left]).last).toEqual([])
  expect(runEvents([refused, handOver, { type: 'open', url: '/help/' }]).last).toEqual(['hideSafari', 'later 500'])
  expect(runEvents([refused, load('http://visitoauthurl?url=javascript%3Aalert(1)')]).last).not.toContain('showSafari')
})

// The email joins the query after the client parameters and before `#welcome`, with `@` encoded as
// `%40`.
test('adds the managed email to the login URL', () => {
  const { last } = runEvents([refused], { with: { managedEmail: 'ada@birch.test' } })
  expect(last).toEqual([
    `openBrowser ${SERVER}/login/?client=iOS&appVersion=2.202&app_config_email=ada%40birch.test#welcome`,
  ])
})

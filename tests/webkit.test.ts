/*
 * Checks the app in WebKit, steered by WebDriver commands. The tests start with `visit`, which
 * launches a demo server and points a new browser session at it. From there, `press`, `find` and
 * `waitForText` act on the page, `send` issues raw commands for scripts, frames and navigation,
 * and `control` changes or reads what the server does. A reply rule has to be in place before the
 * request that it should affect.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { createDemoServer } from '../demo/server'
import { pages } from './visit'
import { openWebKit } from './webkit'

// An empty `WEBKIT` counts as unset too, so the tests are skipped before `visit` tries to start a
// browser.
beforeEach(({ skip }) => skip(!process.env.WEBKIT, 'WebKit is not installed'))

/**
 * WebDriver takes special keys as private-use characters within the typed text.
 */
const [ENTER, ARROW_DOWN] = ['\uE007', '\uE015']

/** Opens the sign-in page, with Ada seated in a zone. */
async function visit() {
  const server = await createDemoServer({ pages })
  // Registered before the browser starts, so the server is closed even if `openWebKit` fails.
  onTestFinished(server.close)
  server.control.place('ada', 'za-hq-3-5')
  const webKit = await openWebKit()
  await webKit.send('/url', { url: server.url })
  return { ...webKit, control: server.control }
}

test('signs in, follows a link in a card and votes', async () => {
  const { control, send, find, press, waitForText } = await visit()
  await press('Ada Moss')
  await waitForText('Oak 3')
  await send('/window/rect', { width: 1280, height: 800 })
  const script = `return document.querySelector('.mini-map__frame').clientHeight`
  expect(await send('/execute/sync', { script, args: [] }), 'the height of the map').toBeGreaterThan(0)
  // The later commands address the document of this frame. `find` returns the element reference as
  // an object, which the command takes whole.
  await send('/frame', { id: await find('//iframe[@title="News"]') })
  await press('All notices')
  // Back to the top-level document; otherwise the next search would still look inside the frame.
  await send('/frame', { id: null })
  await waitForText('Lift B is out of order')
  await send('/back')
  await press('Temperature')
  await press('Warm My Space')
  await waitForText('You can make another request in 10 minutes.')
  await find('//*[contains(@class, "composition-frame")]')
  // The list must equal `[200]`, so a second request would fail the test just as an error status
  // would.
  await expect.poll(() => control.requests('*/toocold/').map(({ status }) => status)).toEqual([200])
})

test('"Reload" recovers from a failed download of a page’s chunk', async () => {
  const { control, press, waitForText } = await visit()
  const path = '/static/occupant/assets/temperature-page-*.js'
  // This rule outlasts the first failure, so the test has to replace it before "Reload" can work.
  control.reply({ path, status: 503, times: 0 })
  await press('Ada Moss')
  await press('Temperature')
  await waitForText('Reload')
  // A later rule without a status restores the normal response.
  control.reply({ path, times: 0 })
  await press('Reload')
  await waitForText('Warm My Space')
})

test('a reload recovers from a failed download of the main chunk', async () => {
  const { control, send, press, waitForText } = await visit()
  const path = '/static/occupant/assets/index-*.js'
  // Without `times`, the rule is used up by one request: the refresh below succeeds without a
  // second rule.
  control.reply({ path, status: 503 })
  await press('Ada Moss')
  await expect.poll(() => control.requests(path).map(({ status }) => status)).toEqual([503])
  await send('/refresh')
  await waitForText('Oak 3')
})

// The second value is the body of a "beforeunload" listener that the test adds to the page.
test.each([
  ['on a computer', ''],
  ['on an iPhone, which fires no "beforeunload"', 'event.stopImmediatePropagation()'],
])('a page left while loading shows no error and is complete after Back, %s', async (_, onBeforeUnload) => {
  const { control, send, press, waitForText } = await visit()
  const run = (script: string) => send('/execute/sync', { script, args: [] })
  control.reply({ path: '/location_data/b-hq/', hang: true, times: 0 })
  // The slow response keeps the old page around for a second after the navigation starts, which is
  // when a cancelled load could show its error.
  control.reply({ path: '/password/change/', delay: 1000 })
  await press('Ada Moss')
  await waitForText('Loading building data')
  // `sessionStorage` outlives the navigation, so what the observer saw can still be read after
  // Back. `||=` keeps a "yes" even if the error screen disappears again.
  await run(`
    addEventListener('beforeunload', event => { ${onBeforeUnload} }, true)
    new MutationObserver(() => (sessionStorage.sawError ||= document.querySelector('.error-screen') ? 'yes' : ''))
      .observe(document.body, { childList: true, subtree: true })
    location.href = '/password/change/'`)
  await expect.poll(() => run('return location.pathname')).toBe('/password/change/')
  // Lifts the hang, or the page would be stuck in loading again after Back.
  control.reply({ path: '/location_data/b-hq/', times: 0 })
  await send('/back')
  await waitForText('Oak 3')
  // An error from before the page was left would appear within five seconds.
  await new Promise(resolve => setTimeout(resolve, 5500))
  expect(await run('return sessionStorage.sawError')).toBeFalsy()
})

test('saves the displayed time if the second choice by keyboard has the place of the first one', async () => {
  const { control, send, find, press, waitForText } = await visit()
  // `find` returns an object with a single entry, whose value is the element's ID.
  const type = async (xpath: string, text: string) =>
    send(`/element/${Object.values(await find(xpath))[0]}/value`, { text })
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10)
  // Not on a quarter hour, so the meeting's own start leaves the list with the first choice.
  control.book('ada', 'zr-hq-3-2', `${tomorrow}T13:10:00Z`, `${tomorrow}T13:50:00Z`)
  await press('Ada Moss')
  await waitForText('Oak 3')
  await send('/execute/sync', { script: `location.href = '/app/room-bookings'`, args: [] })
  // Returns a function instead of the value, so the caller can read the selection after changing
  // it.
  async function openForm() {
    await type('(//button[contains(., "Edit this event")])[last()]', ENTER)
    await find('//main//select')
    const script = `return document.querySelector('main select').selectedOptions[0].text`
    return () => send('/execute/sync', { script, args: [] })
  }
  const getStart = await openForm()
  // If 13:10 is at index 4, the first key press selects index 5. Then 13:10 leaves the list, that
  // choice moves up to 4, and the second press selects index 5 again, now with a later time.
  for (let times = 0; times < 2; times++) await type('//main//select', ARROW_DOWN)
  const displayed = await getStart()
  await press('Confirm')
  await waitForText('have been saved')
  // Opens the form anew, so the time comes from the saved booking and not from the earlier form
  // state.
  expect(await (await openForm())()).toBe(displayed)
})

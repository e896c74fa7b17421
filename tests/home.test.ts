/*
 * Opens the start page as a user and checks the cards that show HTML inside iframes, which it
 * finds by their titles. Replies are prepared with `building.control` or `building.hold` before
 * `building.visit`, because the page asks for its data as soon as it loads. The tests then look
 * into the frames for size, script execution and link targets. The last two take over the page's
 * clock, so that waits of seconds or minutes depend on the test and not on the machine.
 */
import type { Locator, Page } from 'playwright'
import { expect, test } from 'vitest'
import { PHONE, useBuilding } from './visit'

const building = useBuilding()
const inCard = (page: Page, name: string) => page.frameLocator(`iframe[title="${name}"]`)
const link = (page: Page, card: string, name: string) => inCard(page, card).getByRole('link', { name })

test('HTML cards are shown at full height and cannot run scripts', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await inCard(page, 'Free coffee').getByText('Claim your prize').click()
  // A difference of 0 means that nothing is left to scroll inside the frame. It is polled because
  // the frame gets its height only after its content has been laid out.
  await expect
    .poll(() =>
      inCard(page, 'News')
        .locator('html')
        .evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight),
    )
    .toBe(0)
  const scripts = await inCard(page, 'News')
    .locator('body')
    .evaluate(body => {
      // The image cannot load, so its `onerror` would set `hostile` on the parent window if
      // scripts could run. That event fires later, and without the 200 ms wait the check would
      // pass before the handler had a chance.
      body.insertAdjacentHTML('beforeend', '<img src="x" onerror="parent.hostile = true">')
      return new Promise(resolve => setTimeout(() => resolve('hostile' in parent), 200))
    })
  expect(scripts, 'a script that bypasses the sanitizer must not run').toBe(false)
})

test('an HTML card fits its content and its links work, despite a pending image and viewport units', async () => {
  building.control.reply({ path: '/media/late.png', hang: true })
  // In a frame, `100vh` is the frame's own height, so a frame that is sized to its content could
  // keep itself too tall. The image never finishes loading, so the sizing cannot depend on the
  // frame's load event.
  const drawing = '<svg><a xlink:href="/app/more/notifications"><text y="20">Notices</text></a></svg>'
  const content = `<div style="min-height: 100vh">Soup</div><img src="/media/late.png" height="10">${drawing}`
  building.control.card('card-news', { content })
  const page = await building.visit('/', { as: 'ada' })
  const notices = inCard(page, 'News').getByText('Notices')
  await notices.waitFor()
  const height = await page
    .getByTitle('News')
    .evaluate(frame => new Promise(resolve => setTimeout(() => resolve(frame.clientHeight), 500)))
  // A precision of -1 accepts a difference of less than 5, so 193 passes and 203 does not.
  expect(height, 'the height of one line of text plus the SVG').toBeCloseTo(197, -1)
  await notices.click()
  await page.waitForURL('**/app/more/notifications')
})

test('links in cards open screens, pages and other apps', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.context().route('https://example.org/**', route => route.fulfill({ body: '' }))
  // The wait for the popup starts together with the click, as the event could otherwise fire
  // before anyone listens.
  const [outside] = await Promise.all([page.waitForEvent('popup'), link(page, 'Shared rides', 'Open').click()])
  expect([outside.url(), await outside.evaluate(() => window.opener as unknown)]).toEqual([
    'https://example.org/rides',
    null,
  ])
  await link(page, 'News', 'All notices').click()
  await page.waitForURL('**/app/more/notifications')

  const phone = await building.visit(building.phoneApp(), { as: 'ada', viewport: PHONE })
  await link(phone, 'Shared rides', 'Open').click()
  await link(phone, 'Shared rides', 'How').click()
  // Only the name and the first argument of the last two calls are compared; further arguments are
  // ignored.
  const calls = () => phone.evaluate(() => activeFakePhone?.calls.slice(-2).map(([name, url]) => [name, url]))
  await expect.poll(calls).toEqual([
    ['launchApp', 'birchride://rides?from=hq'],
    ['openInSystemBrowser', expect.stringMatching('^https://example.org/rides/how')],
  ])
})

test('shows an error in each HTML card when their chunk fails to load, and retries after a minute', async () => {
  const code = '**/html-card-*.js'
  async function before(page: Page) {
    await page.clock.install()
    await page.route(code, route => route.abort())
  }
  const page = await building.visit('/', { as: 'ada', before })
  await page.getByRole('article', { name: 'News' }).getByText('This card cannot be shown right now.').waitFor()
  await page.getByRole('heading', { name: 'Ada Moss' }).waitFor()
  // The failed request shows that a retry was sent after the first minute and was still blocked.
  // Only then is the route removed, so it takes the second minute to bring the card.
  await Promise.all([page.waitForEvent('requestfailed'), page.clock.fastForward(60_000)])
  await page.unroute(code)
  await page.clock.fastForward(60_000)
  await inCard(page, 'News').getByRole('link', { name: 'All notices' }).waitFor()
})

test('the building’s cards appear 3 seconds after the last one has loaded, although one hangs', async () => {
  building.control.reply({ path: '/v1/cards/card-bus', hang: true })
  const respond = building.hold({ path: '/v1/cards/card-menu' })
  const start = Date.now() + 60_000
  const page = await building.visit('/', { as: 'ada', before: page => page.clock.pauseAt(start) })
  // The app waits for a few short timers while it loads, so the paused clock has to move on in small steps.
  async function waitForCard(card: Locator) {
    // Page time advances by 20 ms per poll while at least 200 ms of real time pass, so replies can
    // arrive before the page's 3 seconds are used up.
    const step = () => page.clock.runFor(20).then(() => card.count())
    await expect.poll(step, { interval: 200 }).toBe(1)
  }
  const news = page.locator('iframe[title="News"]')
  await waitForCard(news)
  await page.clock.runFor(2000)
  respond()
  await waitForCard(page.getByText('Daily Menu'))
  await page.clock.runFor(2000)
  // The clock has run for 4 seconds since News loaded, so a wait that had not restarted with the
  // menu would be over by now.
  expect(await news.isVisible()).toBe(false)
  // On a busy machine, another card may still arrive and restart the 3 seconds.
  const isNewsVisible = () => page.clock.runFor(500).then(() => news.isVisible())
  await expect.poll(isNewsVisible, { interval: 500 }).toBe(true)
  expect(await page.evaluate(() => Date.now()), 'before the page stops waiting').toBeLessThan(start + 10_000)
})

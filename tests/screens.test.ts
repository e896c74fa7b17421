/*
 * Opens each entry of the `screens` table in a browser, in a demo building served under the policy
 * read from the deployment guide, and checks it at two widths. The helpers at the top run inside
 * the page and return plain booleans, so a failed expectation names the width and the kind of
 * scrolling. The building is shared by the tests, so the table test resets its state and clock
 * before it prepares a visit. A separate test signs in through a faked identity host, because that
 * flow needs the policy to admit a foreign origin.
 */
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { MONDAY_MORNING, screens } from './screens'
import { answerPrompt, axeViolations, DESKTOP, useBuilding } from './visit'

const NARROW_PHONE = { width: 320, height: 640 }

/** The pages run under the Content Security Policy from the deployment guide, so that these tests verify it. */
const guide = readFileSync(new URL('../docs/deployment.md', import.meta.url), 'utf8')
/**
 * The match runs up to the next backtick and may span several lines, which are joined with single
 * spaces because a header value must fit on one line. Without such a line in the guide, the file
 * fails while loading.
 */
const contentSecurityPolicy = /^Content-Security-Policy:([^`]+)/m.exec(guide)![1]!.replace(/\s+/g, ' ').trim()
const building = useBuilding({ contentSecurityPolicy })

/** Chromium also reports the event handler of the demo's hostile card, while the sanitizer parses and removes it. */
const isBlockedByPolicy = (message: string) =>
  message.includes('Content Security Policy') && !message.includes('inline event handler')

/** The frame around a page has no scrollbar, so the user could not scroll it back. */
const frameScrolls = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('html, .frame, .frame__content')].some(box => {
      // A box without overflow ignores the assignment and reads back 0. One with hidden overflow
      // still moves by script, so it is caught although it shows no scrollbar.
      box.scrollTop = 1
      return box.scrollTop > 0
    }),
  )

const scrollsSideways = (page: Page) =>
  page.evaluate(() =>
    [document.documentElement, document.querySelector('main')!].some(box => box.scrollWidth > box.clientWidth),
  )

test('the policy lets users grant access to their calendar at the identity platform, on another host', async () => {
  const platform = 'https://login.microsoftonline.com'
  building.control.checkIn('r-bo-1', { isModalShown: true })
  building.control.reply({ path: '/calendar/delegate_token', method: 'POST', body: {} })
  const page = await building.visit('/', {
    as: 'bo',
    async before(page) {
      await page.route(`${building.url}/`, async route => {
        const response = await route.fetch()
        await route.fulfill({ response, body: (await response.text()).replace('"/identity"', `"${platform}"`) })
      })
      // The fake sign-in returns `state` unchanged, as OAuth clients compare it with the value
      // they sent.
      await page.context().route(`${platform}/**/authorize?*`, route => {
        const query = new URL(route.request().url()).searchParams
        const next = `${query.get('redirect_uri')}?code=1&state=${query.get('state')}`
        return route.fulfill({ contentType: 'text/html', body: `<script>location = '${next}'</script>` })
      })
      await page.context().route(`${platform}/**/token`, route =>
        route.fulfill({
          json: { access_token: 'a', refresh_token: 'r', expires_in: 3600 },
          headers: { 'access-control-allow-origin': '*' },
        }),
      )
    },
  })
  await page.getByRole('button', { name: 'Grant access' }).click()
  // Waiting starts before the prompt is answered, as the request could otherwise go out unnoticed.
  const granted = page.waitForRequest('**/calendar/delegate_token')
  await answerPrompt(page, 'Approve')
  await granted
})

test.each(Object.entries(screens))(
  '%s opens without axe violations, horizontal scrolling or a frame that scrolls',
  async (_, screen) => {
    const { address, content, as = 'ada', endsAt = address, phoneOnly, afterHomeShows } = screen
    building.control.reset({ now: MONDAY_MORNING })
    building.control.checkIn('r-bo-1', { isModalShown: true })
    const blocked: string[] = []
    const firstAddress = afterHomeShows ? '/' : address
    // The phone app takes its route from the hash, as in `/#/app/qrscanner`, so the URL check at
    // the end holds for it too.
    const page = await building.visit(phoneOnly ? `${building.phoneApp()}/#${firstAddress}` : firstAddress, {
      as,
      async before(page) {
        page.on('console', message => isBlockedByPolicy(message.text()) && blocked.push(message.text()))
        await page.clock.setSystemTime(MONDAY_MORNING)
        // The entry pass needs today's health survey.
        if (as === 'bo') await page.request.get(`${building.url}/workdotcom/demo/survey?id=sh-today-4&fine=on`)
      },
    })
    if (afterHomeShows) {
      await page.locator(afterHomeShows).waitFor()
      await page.evaluate(address => {
        // `pushState` fires no event by itself, so `popstate` is dispatched by hand to announce
        // the new address without reloading the page.
        history.pushState(null, '', address)
        dispatchEvent(new PopStateEvent('popstate'))
      }, address)
    }

    for (const viewport of [DESKTOP, NARROW_PHONE]) {
      await page.setViewportSize(viewport)
      await page.locator(content).first().waitFor({ state: 'attached' })
      // Content can be attached while placeholders are still visible, and axe would then judge a
      // half-loaded page.
      await expect.poll(() => page.locator('.placeholder:visible').count()).toBe(0)
      expect(await axeViolations(page), `at ${viewport.width} px`).toEqual([])
      expect(await scrollsSideways(page), `scrolls sideways at ${viewport.width} px`).toBe(false)
      expect(await frameScrolls(page), `the frame scrolls at ${viewport.width} px`).toBe(false)
    }
    expect(page.url()).toContain(endsAt)
    expect(blocked).toEqual([])
  },
)

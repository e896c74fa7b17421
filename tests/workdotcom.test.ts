/*
 * Tests the Work.com pages for shifts, entry passes, surveys and scheduling, against a demo server
 * that stands in for the proxy. `openHome` sets the time and signs a user in; from there the tests
 * move by links and buttons, since most pages depend on the sign-in and survey state. Sign-in and
 * surveys happen in a second tab, which `inNewTab` opens, finishes and closes before it tells the
 * first page to look again. What was sent is read back through `bodiesSentTo`.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { axeViolations, button, loseResponse, PHONE, useBuilding } from './visit'

const building = useBuilding()

/** A Monday. */
const NOW = '2026-12-21T07:30:00Z'
const PROXY = '/workdotcom/v1/proxy'

/**
 * Sets server and browser to the same time, so both agree on which shift is today's. `options`
 * come last and can replace the defaults, such as the user.
 */
function openHome(options: Parameters<typeof building.visit>[1] = {}, address = '/') {
  building.control.setTime(NOW)
  building.control.checkIn('r-bo-1', { isModalShown: true })
  return building.visit(address, { as: 'bo', before: page => page.clock.setSystemTime(NOW), ...options })
}

/** The names of repeated buttons go on with what they are for. */
const firstButton = (page: Page, name: string) => page.getByRole('button', { name }).first()
/**
 * A string also matches part of a name: "View Entry Pass" would find "View Entry Passes" too.
 * Where that matters, the tests pass an expression with `^` and `$`.
 */
const follow = (page: Page, name: string | RegExp) => page.getByRole('link', { name }).click()
/**
 * The bodies are in the order of the requests and include those of failed attempts.
 */
const bodiesSentTo = (path: string) => building.control.requests(`${PROXY}/${path}`).map(({ body }) => body)
/**
 * Fires the event that a browser sends when the user comes back to a tab, which closing the other
 * tab in a test can't be relied on to do.
 */
const returnToTab = (page: Page) => page.evaluate(`document.dispatchEvent(new Event('visibilitychange'))`)

async function inNewTab(page: Page, buttonName: string, act: (tab: Page) => Promise<unknown>) {
  // Waits for the tab from before the click, or its opening could be missed.
  const [tab] = await Promise.all([page.context().waitForEvent('page'), firstButton(page, buttonName).click()])
  // The new tab must not get a handle on the app's window.
  expect(await tab.evaluate('window.opener')).toBeNull()
  await act(tab)
  // This text shows that the tab has finished its work; closing it earlier could cut off a
  // request.
  await tab.getByText('Close this window').waitFor()
  await tab.close()
  await returnToTab(page)
}

async function answerSurvey(tab: Page) {
  await tab.getByRole('checkbox').check()
  await button(tab, 'Send').click()
}

test('a signed-out user is redirected home, signs in and clears the wellness alert with a survey', async () => {
  const page = await openHome({ as: 'ada' }, '/app/workdotcom/shifts')
  await inNewTab(page, 'Sign In', tab => follow(tab, 'Sign in'))
  await follow(page, 'View Entry Passes')
  await follow(page, 'View surveys')
  await firstButton(page, 'Take the Survey').waitFor()
  expect(await axeViolations(page)).toEqual([])
  await inNewTab(page, 'Take the Survey', answerSurvey)
  await follow(page, 'Entry Passes')
  await firstButton(page, 'Accept').waitFor()
})

test('on the phone, the in-app browser closes when the sign-in is done', async () => {
  const page = await openHome({ as: 'ada', viewport: PHONE, phoneScript: {} }, building.phoneApp())
  await button(page, 'Sign In').click()
  // The fake phone shows the in-app browser as a frame, so its content needs a frame locator.
  await page.frameLocator('[title="In-app browser"]').getByRole('link', { name: 'Sign in' }).click()
  await follow(page, 'Schedule Visits')
  expect(await page.getByTitle('In-app browser').count()).toBe(0)
})

test('shifts can be accepted on retry and declined; a survey unlocks a cancellable pass', async () => {
  const page = await openHome({ viewport: PHONE })
  await follow(page, 'View Entry Passes')
  // Applies to one request, so the same button succeeds at the second click.
  building.control.reply({ path: `${PROXY}/shifts/wp-london`, status: 500 })
  await firstButton(page, 'Accept').click()
  await page.getByText('Something went wrong.').waitFor()
  await firstButton(page, 'Accept').click()
  await expect.poll(() => page.getByText('You have accepted this shift.').count()).toBe(2)
  await firstButton(page, 'Decline').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Decline' }).click()
  // A declined shift leaves the list, so its date disappears.
  await page.getByText('Thursday, 12/24').waitFor({ state: 'detached' })
  expect(await axeViolations(page)).toEqual([])

  await inNewTab(page, 'View Entry Pass', answerSurvey)
  // After the survey, the button has become a link with the same name.
  await follow(page, /^View Entry Pass$/)
  await page.getByText('Monday 12/21, 9:00 am - 5:00 pm').waitFor()
  expect(await axeViolations(page)).toEqual([])
  await button(page, 'Cancel Entry Pass').click()
  await page.waitForURL('**/workdotcom/shifts')
  // The first body belongs to the attempt that got status 500. The last one comes from cancelling
  // the pass, which rejects today's shift.
  expect(bodiesSentTo('shifts/wp-london').slice(1)).toEqual([
    [{ recordId: 'sh-1', startTime: '2026-12-22T09:00:00+00:00', updateAcceptanceStatus: 'Accepted' }],
    [{ recordId: 'sh-3', updateAcceptanceStatus: 'Rejected' }],
    [{ recordId: 'sh-today-4', updateAcceptanceStatus: 'Rejected' }],
  ])
})

test('a shift counts as accepted although the response is lost; an expired sign-in leads home', async () => {
  const page = await openHome()
  await follow(page, 'View Entry Passes')
  // The shift has to show as accepted although the page doesn't get the answer to its request.
  await loseResponse(page, `**${PROXY}/shifts/*`)
  await firstButton(page, 'Accept').click()
  await expect.poll(() => page.getByText('You have accepted this shift.').count()).toBe(2)
  expect(await page.getByRole('alert').count()).toBe(0)

  // The card has to report the signed-out state before the 403 arrives, because the home page then
  // offers "Sign In" based on it.
  building.control.card('card-office', { content: { loggedIn: false } })
  building.control.reply({ path: `${PROXY}/shifts/*`, method: 'PATCH', status: 403 })
  await firstButton(page, 'Accept').click()
  await button(page, 'Sign In').waitFor()
  // The button must also be scrolled into view: its top edge has to lie above the bottom of the
  // window. It is polled because scrolling takes time.
  await expect
    .poll(async () => (await button(page, 'Sign In').boundingBox())!.y)
    .toBeLessThan(page.viewportSize()!.height)
})

// The two zones lie on either side of the plan's. Its 10:30 is 2:30 in Los Angeles and 19:30 in
// Tokyo, so a time converted by the device would show up in the sent bodies.
test.each(['America/Los_Angeles', 'Asia/Tokyo'])(
  'with a German device in %s, days and times are sent in the plan’s time zone',
  async timezoneId => {
    const page = await openHome({ locale: 'de-DE', timezoneId })
    await follow(page, 'Besuche planen')
    await follow(page, /^Planung$/)
    await follow(page, /2nd floor.*Zentrale Planung/)
    await page.getByRole('button', { name: /29\. Dezember/ }).click()
    // A chosen time applies to the days picked after it: the 29th keeps 9:00, and the 30th gets
    // 10:30.
    await page.getByRole('combobox').selectOption({ label: '10:30' })
    await page.getByRole('button', { name: /30\. Dezember/ }).click()
    expect(await axeViolations(page)).toEqual([])
    // Holds back the reload after the sending, so the next link has to work before the fresh data
    // arrives.
    const sendReload = building.hold({ path: `${PROXY}/availability`, method: 'GET' })
    await button(page, 'Antwort senden').click()
    await follow(page, 'Verfügbare Schichten ansehen')
    sendReload()
    // Skips the first record and compares the two days that were picked here.
    expect((bodiesSentTo('availability/wp-team')[0] as unknown[]).slice(1, 3)).toEqual([
      { recordId: 'av-team-2', startTime: '2026-12-29T09:00:00+00:00', acceptanceStatus: 'Accepted' },
      { recordId: 'av-team-3', startTime: '2026-12-30T10:30:00+00:00', acceptanceStatus: 'Accepted' },
    ])

    await follow(page, /^Planung$/)
    await follow(page, /Eigene Planung/)
    const search = `${PROXY}/shifts/wp-london/search`
    // The first search fails and has to show an error, from which choosing another time recovers.
    building.control.reply({ path: search, status: 500 })
    await follow(page, /Mittwoch, 23\.12\./)
    await page.locator('.load-error').waitFor()
    const sendStaleResponse = building.hold({ path: search })
    await page.getByRole('combobox').selectOption({ label: '10:00' })
    // Counts the failed search and the held one. Without this wait, the hold might catch the
    // search for 11:00 instead of the one for 10:00.
    await expect.poll(() => building.control.requests(search).length).toBe(2)
    await page.getByRole('combobox').selectOption({ label: '11:00' })
    await page.getByRole('radio', { name: /London.*10:30 - 11:30/ }).check()
    // The late result for 10:00 arrives when 11:00 is already chosen, and must not replace the
    // newer results or the selected shift.
    sendStaleResponse()
    expect(await axeViolations(page)).toEqual([])
    await button(page, 'Schicht buchen').click()
    const day = page.getByRole('listitem').filter({ hasText: 'Mittwoch, 23.12.' })
    await day.getByText('Beginn: 11:00').waitFor()
    expect(bodiesSentTo('shifts/wp-london')).toMatchObject([[{ startTime: '2026-12-23T11:00:00+00:00' }]])
    expect(await axeViolations(page)).toEqual([])
    await day.getByRole('button').click()
    await day.getByText('Keine Schicht geplant.').waitFor()
  },
)

test('a search result without open shifts is disabled', async () => {
  const page = await openHome()
  await follow(page, 'Schedule Visits')
  await follow(page, /^Scheduling$/)
  await follow(page, /Self scheduling/)
  // The place is still found, but with an empty list of shifts, which the page counts as "0 open
  // shifts".
  building.control.reply({ path: `${PROXY}/shifts/wp-london/search`, body: { data: [{ matchingShiftIds: [] }] } })
  await follow(page, /Wednesday, 12\/23/)
  expect(await page.getByRole('radio', { name: '(0 open shifts)' }).isDisabled()).toBe(true)
})

test('a failed initial load can be retried, and an unsafe survey URL is not opened', async () => {
  // Set before the visit, so that it hits the first load.
  building.control.reply({ path: `${PROXY}/employee`, status: 500 })
  const page = await openHome()
  const retry = page.locator('.work-dot-com-card').getByRole('button', { name: 'Try again' })
  await retry.waitFor()
  // The retry succeeds, but its survey address is a script instead of a web page.
  building.control.reply({ path: `${PROXY}/employee`, body: { surveys: [{ surveyUrl: 'javascript:alert(1)' }] } })
  await retry.click()
  await follow(page, 'Schedule Visits')
  await firstButton(page, 'Take the Survey').click()
  await page.getByText('Something went wrong.').waitFor()
  // The context counts the test's own page, so one page means that no tab was opened.
  expect(page.context().pages()).toHaveLength(1)
})

test('the pass page redirects until the survey is done, and a Work.com error signs the user out', async () => {
  const page = await openHome()
  await follow(page, 'Schedule Visits')
  await page.waitForURL('**/workdotcom/survey')
  // Changes the address within the running app, without a reload, and lets its router react as it
  // would to the back button.
  await page.evaluate(
    `history.pushState(null, '', '/app/workdotcom/pass'); dispatchEvent(new PopStateEvent('popstate'))`,
  )
  await page.waitForURL('**/workdotcom/shifts')

  // An error in place of the list of shifts. The tag has to appear as plain text, so the message
  // isn't read as HTML.
  building.control.reply({ path: `${PROXY}/shifts`, body: [{ errorCode: 'X', message: 'Session <b>expired' }] })
  await inNewTab(page, 'View Entry Pass', answerSurvey)
  await page.getByText('Session <b>expired').waitFor()
  await button(page, 'Sign In').waitFor()
})

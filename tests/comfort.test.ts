/*
 * Tests temperature voting in the browser: the statuses a vote passes through, the lockout,
 * conflicts, cancelling, failures and announcements. `open` places the user in a zone, installs a
 * controllable clock in the page and waits until voting is offered. `advanceClocks` then lets
 * minutes of lockout pass at once. Several tests finally count the recorded requests, in which a
 * vote for warmer air has the path 'toocold'.
 */
import type { Page } from 'playwright'
import { beforeEach, expect, test } from 'vitest'
import { DESKTOP, PHONE, useBuilding } from './visit'

const building = useBuilding()
// Bo's check-in reminder would otherwise cover the page.
beforeEach(() => building.control.checkIn('r-bo-1', { isModalShown: true }))
const ZONE = 'za-hq-3-5'

/**
 * `more` is spread last, so a test can set the viewport, but a `before` of its own would replace
 * the clock installation that advanceClocks relies on.
 */
async function open(as: string, more: Parameters<typeof building.visit>[1] = {}) {
  building.control.place(as, ZONE)
  const page = await building.visit('/app/temperature', { as, before: page => page.clock.install(), ...more })
  await voteButton(page, 'Warm').waitFor()
  return page
}
const voteButton = (page: Page, name: string) => page.getByRole('button', { name: `${name} My Space` })
/**
 * Resolves to the attribute's text, or to null if it is missing, so the tests compare with 'true'
 * and null instead of booleans.
 */
const isLocked = (page: Page) => voteButton(page, 'Cool').getAttribute('aria-disabled')

/** Advances both the demo server's clock and the page's clock. */
async function advanceClocks(page: Page, seconds: number) {
  // If only one clock moved, the page's countdown and the server's lockout would drift apart.
  building.control.advance(seconds * 1000)
  await page.clock.fastForward(seconds * 1000)
}

test.each([
  ['ada', PHONE, '°C'],
  ['bo', DESKTOP, '°F'],
])('a vote by %s goes through every status until voting is unlocked again', async (as, viewport, unit) => {
  const page = await open(as, { viewport })
  const number = page.locator('.temperature-switcher__number')
  // Tells the units apart by size: a room at 20 °C stays below 40, and the same room at 68 °F lies
  // above it.
  expect(parseInt((await number.textContent())!) > 40).toBe(unit === '°F')

  await voteButton(page, 'Cool').click()
  await page.getByRole('heading', { name: 'Sending your request.' }).waitFor()
  await page.getByText('You can make another request in 10 minutes.').waitFor()
  expect(await isLocked(page)).toBe('true')
  // The other button is locked now, so this must send nothing, which the last check proves.
  // `press` does not wait for an enabled button, as `click` would.
  await voteButton(page, 'Warm').press('Enter')
  await advanceClocks(page, 5)
  await page.getByText('Your zone should get cooler shortly.').waitFor()
  await advanceClocks(page, 20)
  await page.getByRole('heading', { name: 'MAXIMUM COOLING' }).waitFor()
  await advanceClocks(page, 420)
  // 5 + 20 + 420 = 445 of the 600 seconds have passed. The remaining 155 are shown as 3 minutes,
  // so the display rounds up.
  await page.getByText('You can make another request in 3 minutes.').waitFor()
  // Brings the total to 685 seconds, past the 10 minutes of lockout.
  await advanceClocks(page, 240)
  await number.waitFor()
  await expect.poll(() => isLocked(page)).toBeNull()
  expect(building.control.requests(`/building/hq/complain/id:${ZONE}/toocold/`), 'sent while locked').toEqual([])
})

test('a vote that conflicts with a colleague’s needs confirmation, which works by keyboard', async () => {
  // This vote asks for the opposite of 'Warm', which is what brings up the dialog.
  building.control.vote(ZONE, 'toohot')
  const page = await open('ada')
  const votes = () => building.control.requests(`/building/hq/complain/id:${ZONE}/toocold/`).length
  const openConflictDialog = async () => {
    await voteButton(page, 'Warm').press('Enter')
    await page.getByRole('dialog', { name: 'Differing Opinions in Your Zone' }).waitFor()
  }
  await openConflictDialog()
  await page.getByRole('button', { name: 'Cancel request' }).press('Enter')
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  expect([votes(), await isLocked(page)]).toEqual([0, null])

  await openConflictDialog()
  // Enter goes to whatever has the focus, so the single vote counted below proves that the dialog
  // opens with its confirming button focused.
  await page.keyboard.press('Enter')
  await advanceClocks(page, 5)
  await page.getByText('no changes to the current settings for 20 minutes.').waitFor()
  expect(votes()).toBe(1)
})

test('on a phone, the capacity toast leaves the status and its cancel button uncovered', async () => {
  building.control.place('ada', 'za-hq-3-9')
  // Does not use `open`, which would move the user to ZONE.
  const page = await building.visit('/app/temperature', { as: 'ada', viewport: PHONE })
  await voteButton(page, 'Cool').click()
  const cancel = page.getByRole('button', { name: 'cancel' })
  // A trial click runs the checks of a real click without clicking, so it fails if something
  // covers the button.
  await cancel.click({ trial: true })
  const [button, toast] = [
    await cancel.boundingBox(),
    await page.locator('#coolingCapacityExceededToast').boundingBox(),
  ]
  // y grows downwards: a button at 300 with a height of 40 needs a toast that starts below 340.
  expect(toast!.y).toBeGreaterThan(button!.y + button!.height)
})

test('closes the conflict dialog when the user navigates back', async () => {
  building.control.vote(ZONE, 'toohot')
  const page = await open('ada')
  // Going to Home and back to Temperature leaves Home as the history entry that goBack returns to.
  for (const name of ['Home', 'Temperature']) await page.getByRole('tab', { name }).click()
  await voteButton(page, 'Warm').click()
  await page.getByRole('dialog').waitFor()
  await page.goBack()
  await page.getByRole('heading', { name: 'Ada Moss' }).waitFor()
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
})

test('cancelling a vote returns to the current status', async () => {
  const page = await open('ada')
  await voteButton(page, 'Warm').click()
  await advanceClocks(page, 5)
  await page.getByRole('button', { name: 'cancel' }).click()
  await page.getByRole('button', { name: 'Yes' }).click()
  await page.getByText('Your request will be cancelled shortly.').waitFor()
  await page.getByRole('button', { name: 'ok' }).click()
  await advanceClocks(page, 5)
  await page.getByRole('heading', { name: 'Current Status' }).waitFor()
})

test('shows an error when the vote request fails, and allows a retry', async () => {
  const page = await open('ada')
  // Only the first vote fails; the retry gets through to the server.
  await page.route('**/complain/**', route => route.abort(), { times: 1 })
  await voteButton(page, 'Cool').click()
  await page.getByRole('heading', { name: 'Communication Error' }).waitFor()
  // A failed vote must not start the lockout, or the retry would be blocked.
  expect(await isLocked(page)).toBeNull()
  await voteButton(page, 'Cool').click()
  await page.getByRole('heading', { name: 'Sending your request.' }).waitFor()
  await advanceClocks(page, 5)
  await page.getByText('Your zone should get cooler shortly.').waitFor()
})

test('a double click votes once, also in a zone without a lockout', async () => {
  // Without a lockout, the lock after a vote cannot be what stops the second click.
  building.control.reply({ path: '/building/_current/', times: 0, merge: { location: { lockout_duration: 0 } } })
  const page = await open('ada')
  // Holds the reply back until both clicks are done, so the second one falls into the time when
  // the first vote is still being sent.
  const respond = building.hold({ path: '*/complain/*' })
  await voteButton(page, 'Cool').dblclick()
  respond()
  await page.getByText('You can make another request in').waitFor()
  expect(building.control.requests('*/complain/*')).toHaveLength(1)
})

test('a dismissed announcement stays hidden after a reload, and a new one is shown', async () => {
  const announce = (...ids: number[]) => {
    const error = ids.map(id => ({ id, headline: `<b>Notice</b> ${id}`, body: '', dismissable: true }))
    building.control.reply({ path: '/building/_current/', times: 0, merge: { announcements: { error, warning: [] } } })
  }
  announce(7)
  const page = await open('ada')
  await page.getByText('Notice 7').waitFor()
  await page.getByRole('button', { name: 'Close' }).click()
  await page.getByText('Notice 7').waitFor({ state: 'hidden' })
  // The server sends 7 again along with 8, so its absence after the reload comes from the
  // remembered dismissal.
  announce(7, 8)
  await page.reload()
  await page.getByText('Notice 8').waitFor()
  expect(await page.getByText('Notice 7').count()).toBe(0)
  await page.getByRole('button', { name: 'Close' }).click()
  await page.reload()
  // `count` reads the page at once, without waiting. The vote button shows that the page has
  // loaded, so zero notices is not just an early look.
  await voteButton(page, 'Warm').waitFor()
  expect(await page.getByText('Notice').count()).toBe(0)
})

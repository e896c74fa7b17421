/*
 * Drives the built web app in Chromium against a demo server to check how a session begins, lasts
 * and ends: by form, reload, timeout, logout or a change of user. `visit` opens a page in its own
 * browser context, with session cookies if `as` is given; a tab made with `newPage` on that
 * context shares them. Failing replies are stubbed through `building.control`. Tests that let time
 * pass install a fake clock before the page's code runs and then advance it.
 */
import type { Page } from 'playwright'
import { describe, expect, test } from 'vitest'
import { axeViolations, DESKTOP, logOut, PHONE, useBuilding } from './visit'

/**
 * Registers hooks, so it must run at the top level of the file. The server exists only once they
 * have run, so `url` and `control` can be read only from then on. After a test, the hooks also
 * fail it for uncaught page errors or unhandled requests.
 */
const building = useBuilding()

describe.each([
  ['a phone', PHONE],
  ['a desktop', DESKTOP],
])('on %s', (_device, viewport) => {
  test('a user signs in, stays signed in after a reload, and logs out', async () => {
    const page = await building.visit('/app/nowhere', { viewport })
    await page.getByLabel('E-mail').fill('ada@birch.test')
    await page.getByLabel('Password').fill('wrong')
    await page.keyboard.press('Enter')
    await page.getByRole('alert').waitFor()
    expect(await page.getByLabel('E-mail').inputValue()).toBe('ada@birch.test')
    expect(await axeViolations(page)).toEqual([])

    await page.getByLabel('Password').fill('ada-demo')
    await page.keyboard.press('Enter')
    await page.getByRole('heading', { name: 'Ada Moss' }).waitFor()
    await page.getByRole('main').getByText('Birch House').first().waitFor()
    expect(new URL(page.url()).pathname, 'an unknown URL redirects to the home page').toBe('/app/home')
    expect(await axeViolations(page)).toEqual([])

    await page.reload()
    await page.getByRole('main').getByText('Birch House').first().waitFor()
    await page.keyboard.press('Tab')
    await page.keyboard.press('Enter')
    expect(await page.evaluate(() => document.activeElement?.id), 'the first tab stop skips to the main content').toBe(
      'contentMain',
    )
    await logOut(page)
    await page.getByLabel('Password').waitFor()
    // Going back must not bring the signed-in page into view again.
    await page.goBack()
    await page.getByLabel('Password').waitFor()
  })
})

test('an expired session shows the timeout dialog and then the login page', async () => {
  const page = await building.visit('/', { as: 'ada', before: page => page.clock.install() })
  await page.getByRole('main').getByText('Birch House').first().waitFor()
  // Only the polls fail at first: a 403 for a card's late request would redirect to the login page without the dialog.
  for (const path of ['/whereami/', '/building/_current/']) building.control.reply({ path, status: 403, times: 0 })
  await page.clock.runFor(61000)
  await page.getByRole('dialog', { name: 'Your session has expired due to inactivity.' }).waitFor()
  expect(await axeViolations(page)).toEqual([])
  // Until here only the polls were refused. Now the session itself ends, so that confirming the
  // dialog leads to the login page.
  building.control.expireSession('ada')
  await page.keyboard.press('Enter')
  await page.getByLabel('Password').waitFor()
})

async function signIn(page: Page, name: string) {
  await page.getByLabel('E-mail').fill(`${name}@birch.test`)
  await page.getByLabel('Password').fill(`${name}-demo`)
  await page.keyboard.press('Enter')
}

test('a browser tab leaves when the user logs out in another tab, and follows a different user', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.getByRole('heading', { name: 'Ada Moss' }).waitFor()
  const other = await page.context().newPage()
  await other.goto(page.url())
  await logOut(other)
  await page.getByLabel('Password').waitFor()
  await signIn(other, 'ada')
  await other.getByRole('heading', { name: 'Ada Moss' }).waitFor()
  await page.goto(building.url)
  await page.getByRole('heading', { name: 'Ada Moss' }).waitFor()
  // Replaces the session cookies that both tabs share. Only the other tab is reloaded, so this one
  // must notice the new user by itself.
  await page
    .context()
    .addCookies(
      Object.entries(building.control.session('bo')).map(([name, value]) => ({ name, value, url: building.url })),
    )
  await other.reload()
  await page.getByRole('heading', { name: 'Bo Reed' }).waitFor()
})

test('a browser tab stays if the logout in another tab does not reach the server', async () => {
  const page = await building.visit('/app/more/share', { as: 'ada' })
  // If this tab went to the login page, the draft would no longer be there to read at the end.
  const message = page.getByRole('textbox').last()
  await message.fill('Not sent yet')
  const other = await page.context().newPage()
  await other.goto(building.url)
  building.control.reply({ path: '/logout/', drop: true, times: 0 })
  // Starts listening before the logout, as the reply could otherwise come first. Its 200 shows
  // that the session is still valid.
  const checked = page.waitForResponse(/whoami/)
  await logOut(other)
  expect((await checked).status()).toBe(200)
  expect(await message.inputValue()).toBe('Not sent yet')
})

test('two tabs that timed out without a network do not log out the next session', async () => {
  building.control.user('ada', { session_timeout: 600 })
  const before = (page: Page) => page.clock.install()
  const page = await building.visit('/', { as: 'ada', before })
  const other = await page.context().newPage()
  // `visit` runs this only for the page it opens, so the second tab needs its own clock before it
  // loads.
  await before(other)
  await other.goto(page.url())
  const tabs = [page, other]
  for (const tab of tabs) await tab.getByRole('main').getByText('Birch House').first().waitFor()
  await page.context().setOffline(true)
  // 601 seconds exceed the limit of 600 in both tabs while no logout request can get out.
  for (const tab of tabs) await tab.clock.runFor(601000)
  await page.context().setOffline(false)
  await page.reload()
  await signIn(page, 'ada')
  await page.getByRole('main').getByText('Birch House').first().waitFor()
  // A logout left over from the timeout in either tab would end the new session here, and the
  // building would not appear.
  for (const tab of [other, page]) {
    await tab.reload()
    await tab.getByRole('main').getByText('Birch House').first().waitFor()
  }
})

test('an idle user is logged out, even if the first logout request fails', async () => {
  building.control.user('ada', { session_timeout: 600 })
  const page = await building.visit('/', { as: 'ada', before: page => page.clock.install() })
  await page.getByRole('main').getByText('Birch House').first().waitFor()
  building.control.reply({ path: '/logout/', status: 503 })
  await page.clock.runFor(601000)
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await page.getByLabel('Password').waitFor()
})

/*
 * Tests how the phone app signs in through a login page shown in its in-app browser, which the
 * fake phone renders as an iframe. Each test opens the app, acts inside that iframe or sends a
 * link to the phone, and then checks the app's page behind it. Two demo servers run side by side,
 * so that a switch between companies can be followed up to the server address kept in local
 * storage. Sessions are expired on the server, and the app notices on its next request or reload.
 */
import type { Page } from 'playwright'
import { afterAll, expect, test } from 'vitest'
import { createDemoServer } from '../demo/server'
import { PHONE, pages, useBuilding } from './visit'

/** Another company's server, on a port of its own. */
const second = await createDemoServer({ pages, people: ['fay'] })
afterAll(second.close)
/**
 * The second server must already be running here, because its address is passed on as the
 * neighbour that the login page links to.
 */
const building = useBuilding({ neighbour: second.url })

const openApp = (options: Parameters<typeof building.visit>[1] = {}) =>
  building.visit(building.phoneApp(), { viewport: PHONE, ...options })
/**
 * The iframe exists only while the in-app browser is open, so a count of 0 for its owner element
 * means that the browser has been closed.
 */
const browserOf = (page: Page) => page.frameLocator('iframe[title="In-app browser"]')
const storedServer = (page: Page) => page.evaluate(() => localStorage.getItem('serverURL'))
/**
 * Waits for the fake phone first. The optional chaining in the page would otherwise drop a link
 * silently if it came before the app had started.
 */
async function openLink(page: Page, link: string) {
  await page.waitForFunction(() => globalThis.activeFakePhone)
  await page.evaluate(link => activeFakePhone?.openLink(link), link)
}

/**
 * Works on either server's login page, as the demo accounts follow one pattern. It returns after
 * the key press, so callers wait for the result themselves.
 */
async function signIn(page: Page, name: string) {
  const login = browserOf(page)
  await login.getByLabel('E-mail').fill(`${name}@birch.test`)
  await login.getByLabel('Password').fill(`${name}-demo`)
  await login.getByLabel('Password').press('Enter')
}

test('signs in on the server’s login page, which reopens after "Start Over" and after the session expires', async () => {
  const page = await openApp()
  await browserOf(page).getByLabel('Password').waitFor()
  await page.getByRole('button', { name: 'Start Over' }).click()
  await signIn(page, 'ada')
  await page.getByRole('main').getByText('Birch House').first().waitFor()
  expect(await browserOf(page).owner().count()).toBe(0)

  // Expiring the session changes nothing on the open page; the reload makes the app ask the server
  // again and find itself signed out.
  building.control.expireSession('ada')
  await page.reload()
  await browserOf(page).getByLabel('Password').waitFor()
})

test('a sign-in link works once and shows an error when it is reused', async () => {
  const link = `${building.phoneServer()}/authenticate/${building.control.authLink('ada')}/`
  const page = await openApp()
  await browserOf(page).getByLabel('Password').waitFor()
  await openLink(page, link)
  await page.getByRole('main').getByText('Birch House').first().waitFor()

  // The first use has to be undone by an expired session, so that the second use of the same link
  // is a real attempt to sign in.
  building.control.expireSession('ada')
  await page.reload()
  await browserOf(page).getByLabel('Password').waitFor()
  await openLink(page, link)
  await browserOf(page).getByText('This link was used before').waitFor()
})

test('switches to another company’s server, and stores it only after a successful sign-in', async () => {
  const page = await openApp()
  const own = building.phoneServer()
  await browserOf(page).getByRole('link', { name: 'I work in Harbor Point' }).click()
  await browserOf(page).getByText('Fay Marsh').waitFor()
  expect(await browserOf(page).getByText('Ada Moss').count()).toBe(0)
  // The other company's login page is already showing, yet the stored address must still be the
  // own server's. Someone who gives up at this point stays with their company.
  expect(await storedServer(page)).toBe(own)
  await signIn(page, 'fay')
  await page.getByRole('main').getByText('Harbor Point').first().waitFor()
  expect(await storedServer(page)).toBe(second.url.replace('localhost', 'srv.birch.localhost'))
  // A reload starts the app from storage, which proves that the new address is used and not merely
  // written.
  await page.reload()
  await page.getByRole('main').getByText('Harbor Point').first().waitFor()
})

// The newcomer's link arrives while the login page is open and has to be kept until sign-in
// succeeds. The signed-in user's link arrives while the in-app browser shows the password page,
// and must close that browser as well.
test('a deep link opens its page, whether it arrives before or after sign-in', async () => {
  const link = `${building.phoneServer()}/app/more/about`
  const newcomer = await openApp()
  await browserOf(newcomer).getByLabel('Password').waitFor()
  await openLink(newcomer, link)
  await signIn(newcomer, 'ada')
  await newcomer.getByRole('heading', { name: 'About Auralo' }).waitFor()

  const page = await openApp({ as: 'ada' })
  await openLink(page, `${building.phoneServer()}/password/change/`)
  await browserOf(page).getByRole('link', { name: 'Back to the app' }).waitFor()
  await openLink(page, link)
  await page.getByRole('heading', { name: 'About Auralo' }).waitFor()
  expect(await browserOf(page).owner().count()).toBe(0)
})

test('reloads the app when a different user signs in', async () => {
  const page = await openApp({ as: 'ada' })
  await page.getByRole('main').getByText('Birch House').first().waitFor()
  await openLink(page, `${building.phoneServer()}/password/change/`)
  const back = browserOf(page).getByRole('link', { name: 'Back to the app' })
  await back.waitFor()
  building.control.expireSession('ada')
  await back.click()
  // The listener is set up before signing in, since the load event could otherwise pass unnoticed.
  const reloaded = page.waitForEvent('load')
  await signIn(page, 'bo')
  await reloaded
  await page.getByText('Bo Reed').waitFor()
})

test('links to an untrusted host open nothing and do not change the server', async () => {
  // The scripted phone answers "no" to every confirmation, so the one question that is asked
  // cannot lead to a sign-in.
  const page = await openApp({ phoneScript: { results: { confirm: { value: false } } } })
  await browserOf(page).getByLabel('Password').waitFor()
  const before = page.url()
  for (const link of [
    'auralo://evil.test/%0aalert(1)?scheme=javascript',
    'auralo://evil.test/authenticate/a1/?scheme=javascript',
    'auralo://evil.test/page',
    'auralo://evil.test/authenticate/a1/?scheme=http',
  ])
    await openLink(page, link)
  await browserOf(page).getByLabel('Password').waitFor()
  // Each call is a list of a name and its arguments. String() joins them with commas, which gives
  // the form "confirm,Sign in to …" that is compared next.
  const calls = await page.evaluate(() => activeFakePhone?.calls.map(String))
  expect(calls).toContain('confirm,Sign in to evil.test?')
  expect(calls?.filter(call => /openIn.*evil/.test(call))).toEqual([])
  expect([page.url(), await storedServer(page)]).toEqual([before, building.phoneServer()])
})

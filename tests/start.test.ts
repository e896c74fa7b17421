/*
 * Checks how the web app and the phone app start, and how they recover when the server, the
 * network or a code chunk fails. Tests stub or hold server replies through `building`, block
 * chunks with Playwright routes, or take the browser context offline; then they lift the fault and
 * wait for the normal page. A fault in the first load must be set up before `visit` goes to the
 * address, either ahead of the call or in its `before` callback. Phone tests open `phoneApp()`,
 * where a fake phone takes the place of the device.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { logOut, PHONE, useBuilding, userMenu } from './visit'

const building = useBuilding()

test('shows a connectivity error while the features request fails, and starts once it succeeds', async () => {
  const path = '/current_features/'
  building.control.reply({ path, status: 503, times: 0 })
  const page = await building.visit('/', { as: 'ada', before: page => page.clock.install() })
  await page.getByText('Loading').waitFor()
  // No heading yet means that the first failure does not bring up the error at once.
  expect(await page.getByRole('heading').count()).toBe(0)
  await page.clock.runFor(21000)
  const errorHeading = page.getByRole('heading', { name: 'Connectivity Error' })
  await errorHeading.waitFor()
  // An empty `merge` changes nothing in the reply, so an attempt within the 2 seconds below can
  // succeed.
  building.control.reply({ path, merge: {}, times: 1 })
  await page.clock.runFor(2000)
  await errorHeading.waitFor({ state: 'hidden' })
  await page.locator('.greeting').getByText('Birch House').waitFor()
})

test('shows a loading overlay while building data is slow, and keeps the page usable', async () => {
  const respond = building.hold({ path: '/location_data/b-hq/' })
  const page = await building.visit('/', { as: 'ada' })
  const overlay = page.getByText('Loading building data')
  await overlay.waitFor()
  await userMenu(page).click()
  await page.getByRole('button', { name: 'Log Out' }).waitFor()
  // The cards wait for the location, but only for a while.
  await page.getByText('Planning to come into the office?').waitFor()
  // The data is held until `respond` is called, so the card appeared by its own time limit and not
  // because the data had come.
  expect(await overlay.isVisible()).toBe(true)
  respond()
  await overlay.waitFor({ state: 'hidden' })
})

test('disables "Try Again" while offline, and hides the error once online', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.locator('.greeting').getByText('Birch House').waitFor()
  await page.context().setOffline(true)
  // A card whose code was still loading has a button of the same name.
  const tryAgain = page.getByRole('alertdialog').getByRole('button', { name: 'Try Again' })
  await tryAgain.waitFor()
  expect(await tryAgain.getAttribute('aria-disabled')).toBe('true')
  await page.context().setOffline(false)
  await tryAgain.waitFor({ state: 'hidden' })
  await page.locator('.greeting').getByText('Birch House').waitFor()
  // Logging out needs the server, so this shows that the page works again and not just that the
  // error is gone.
  await logOut(page)
  await page.getByLabel('Password').waitFor()
})

test('a map that loses the network while it loads shows the search bar once the network is back', async () => {
  const respond = building.hold({ path: '/location_data/b-hq/' })
  const page = await building.visit('/app/location', { as: 'ada' })
  await page.getByText('Loading building data').waitFor()
  await page.context().setOffline(true)
  await page.getByRole('heading', { name: 'Connectivity Error' }).waitFor()
  // By now, the rest of the page would load although its location is missing.
  await page.waitForTimeout(3500)
  respond()
  await page.context().setOffline(false)
  await page.locator('#auralo-search-input').waitFor()
  expect(await page.getByRole('dialog').count()).toBe(0)
})

test('a card whose code failed to load in an outage appears once the network is back', async () => {
  const code = '**/book-spot-card-*.js'
  // Blocked in `before`, since the home page asks for this card's code while it loads.
  const page = await building.visit('/', { as: 'ada', before: page => page.route(code, route => route.abort()) })
  await page.getByText('This card cannot be shown right now.').waitFor()
  await page.context().setOffline(true)
  await page.getByRole('heading', { name: 'Connectivity Error' }).waitFor()
  // Must come before the network is back, or the next attempt would be aborted as well.
  await page.unroute(code)
  await page.context().setOffline(false)
  await page.getByText('Planning to come into the office?').waitFor()
})

test('offers a reload when a page’s chunk fails to load, and shows the page afterwards', async () => {
  const page = await building.visit('/', { as: 'ada' })
  // Can be set after the visit because the chunk is requested when the tab is opened. The route
  // has to go before the reload, which would otherwise fail on the same chunk.
  await page.route('**/temperature-page-*.js', route => route.abort())
  await page.getByRole('tab', { name: 'Temperature' }).click()
  await page.getByRole('dialog', { name: "We've Made Updates" }).waitFor()
  await page.unroute('**/temperature-page-*.js')
  await page.getByRole('button', { name: 'Reload' }).click()
  await page.getByRole('button', { name: 'Warm My Space' }).waitFor()
})

// Regional locales such as `fr-CA` get the text of their language; `pt-BR` shows the fallback to
// English.
test.each([
  ['de-DE', 'Hallo, Ada!', 'Abmelden'],
  ['fr-CA', 'Bonjour, Ada !', 'Se déconnecter'],
  ['es-MX', '¡Hola, Ada!', 'Cerrar sesión'],
  ['pt-BR', 'Hello, Ada!', 'Log Out'],
])('a browser in %s is greeted "%s"', async (locale, greeting, lastEntry) => {
  const page = await building.visit('/', { as: 'ada', locale })
  await userMenu(page).click()
  await page.getByRole('heading', { name: greeting }).waitFor()
  await page.getByRole('button', { name: lastEntry }).waitFor()
})

test('the phone app shows the splash screen and the login page until a user is signed in', async () => {
  const login = (page: Page) => page.frameLocator('iframe[title="In-app browser"]').getByLabel('Password')
  const signedOut = await building.visit(building.phoneApp(), { viewport: PHONE })
  await signedOut.getByText('Loading').waitFor()
  await login(signedOut).waitFor()
  const page = await building.visit(building.phoneApp(), { viewport: PHONE, as: 'ada' })
  await page.locator('.greeting').getByText('Birch House').waitFor()
  expect(new URL(page.url()).hash).toBe('#/app/home')
  // The comma expression presses the back button and returns the last call that the fake phone
  // recorded: on the home page, back leaves the app.
  expect(await page.evaluate(() => (activeFakePhone?.pressBack(), activeFakePhone?.calls.at(-1)))).toEqual(['exitApp'])
  building.control.reply({ path: '/logout/', status: 500 })
  await logOut(page)
  // The failed logout leaves the user signed in. This button brings back the page with its menu,
  // so the logout has to be repeated.
  await page.getByRole('button', { name: 'Try Again' }).click()
  await logOut(page)
  await login(page).waitFor()
})

test('the phone app opens the login page on retry, and keeps it open after a late 403', async () => {
  building.control.reply({ path: '/whoami*', status: 500 })
  const sendForbidden = building.hold({ path: '/building/_current/', status: 403 })
  const page = await building.visit(building.phoneApp(), { viewport: PHONE })
  await page.getByRole('button', { name: 'Try Again' }).click()
  const password = page.frameLocator('iframe[title="In-app browser"]').getByLabel('Password')
  await password.waitFor()
  const forbiddenResponse = page.waitForResponse('**/building/_current/')
  sendForbidden()
  await forbiddenResponse
  // No event marks a reaction that does not come, so the page gets 300 ms to act on the 403. A
  // count of 1 then means that the login page was neither closed nor opened twice.
  await page.waitForTimeout(300)
  expect(await password.count()).toBe(1)
})

test('when the phone app cannot start, logging out of the server clears storage and reloads', async () => {
  building.control.reply({ path: '/whoami*', status: 500, times: 0 })
  // Answers the phone's confirmation with yes, so that the click below goes through with the
  // logout.
  const phoneScript = { results: { confirm: { value: true } } }
  // The query is there to be lost: the address checked below has none, so the app went to its root
  // and did not just reload the current address.
  const page = await building.visit(`${building.phoneApp()}/?x=1`, { viewport: PHONE, as: 'ada', phoneScript })
  await page.evaluate(() => localStorage.setItem('leftover', 'yes'))
  const reloaded = page.waitForEvent('load')
  await page.getByRole('button', { name: /^log out of http/ }).click()
  await reloaded
  expect(page.url()).toBe(`${building.phoneApp()}/`)
  expect(await page.evaluate(() => localStorage.getItem('leftover'))).toBeNull()
})

test('shows a security alert when the phone’s OS is older than the building’s minimum', async () => {
  // 12.4 is below the minimum of 15.4 that the alert names.
  const phoneScript = { device: { platform: 'iOS', version: '12.4' } }
  const page = await building.visit(building.phoneApp(), { viewport: PHONE, as: 'ada', phoneScript })
  await page.getByRole('heading', { name: 'Security Alert' }).waitFor()
  await page.getByText('Minimum OS version required: 15.4').waitFor()
})

test('offers a reload when the chunk with the dialogs fails to load', async () => {
  building.control.reply({ path: '/static/occupant/assets/overlays-*.css', status: 503 })
  const page = await building.visit('/', { as: 'ada' })
  await page.getByRole('button', { name: 'Reload' }).click()
  await logOut(page)
  await page.getByLabel('Password').waitFor()
})

test('a check-in prompt that opens before the dialogs have loaded appears once they have', async () => {
  building.control.checkIn('r-ada-1', { isModalShown: false })
  const sendDialogs = building.hold({ path: '/static/occupant/assets/overlays-*.js' })
  let received = ''
  const page = await building.visit('/', {
    as: 'ada',
    // The listener has to be in place before the page's code opens the socket, or early frames
    // would be missed.
    before: page =>
      page.on('websocket', socket => socket.on('framereceived', ({ payload }) => (received += String(payload)))),
  })
  await page.getByText('Ada Moss').waitFor()
  // Once the reservation's id has arrived, the prompt is due while the dialogs' code is still
  // held. Releasing the code sooner would not test that order.
  await expect.poll(() => received).toContain('r-ada-1')
  sendDialogs()
  await page.getByRole('dialog').getByRole('button', { name: 'Check-In' }).waitFor()
})

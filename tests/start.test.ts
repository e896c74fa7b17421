import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { logOut, PHONE, useBuilding, userMenu } from './visit'

const building = useBuilding()

test('no screen opens for a building that says nothing; it is named, and the app goes on when it speaks again', async () => {
  const path = '/current_features/'
  building.control.reply({ path, status: 503, times: 0 })
  const page = await building.visit('/', { as: 'ada', before: page => page.clock.install() })
  await page.getByText('Loading').waitFor()
  expect(await page.getByRole('heading').count()).toBe(0)
  await page.clock.runFor(21000)
  const complaint = page.getByRole('heading', { name: 'Connectivity Error' })
  await complaint.waitFor()
  building.control.reply({ path, merge: {}, times: 1 })
  await page.clock.runFor(2000)
  await complaint.waitFor({ state: 'hidden' })
  await page.getByText('Birch House').waitFor()
})

test('data of the building that take their time are announced, and the page can be used meanwhile', async () => {
  const answer = building.hold({ path: '/location_data/b-hq/' })
  const page = await building.visit('/', { as: 'ada' })
  const announcement = page.getByText('Loading building data')
  await announcement.waitFor()
  await userMenu(page).click()
  await page.getByRole('button', { name: 'Log Out' }).waitFor()
  expect(await announcement.isVisible()).toBe(true)
  answer()
  await announcement.waitFor({ state: 'hidden' })
})

test('without a network the way on waits for it', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.getByText('Birch House').waitFor()
  await page.context().setOffline(true)
  const tryAgain = page.getByRole('button', { name: 'Try Again' })
  await tryAgain.waitFor()
  expect(await tryAgain.getAttribute('aria-disabled')).toBe('true')
  await page.context().setOffline(false)
  await tryAgain.click()
  await tryAgain.waitFor({ state: 'hidden' })
  await page.getByText('Birch House').waitFor()
  await logOut(page)
  await page.getByLabel('Password').waitFor()
})

test('a page whose code is gone after a release offers to reload, and is there then', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.route('**/temperature-page-*.js', route => route.abort())
  await page.getByRole('tab', { name: 'Temperature' }).click()
  await page.getByRole('dialog', { name: "We've Made Updates" }).waitFor()
  await page.unroute('**/temperature-page-*.js')
  await page.getByRole('button', { name: 'Reload' }).click()
  await page.getByRole('button', { name: 'Warm My Space' }).waitFor()
})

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

test('the phone app waits on its splash until somebody is signed in', async () => {
  const login = (page: Page) => page.frameLocator('iframe[title="In-app browser"]').getByLabel('Password')
  const stranger = await building.visit(building.phoneApp(), { viewport: PHONE })
  await stranger.getByText('Loading').waitFor()
  await login(stranger).waitFor()
  const page = await building.visit(building.phoneApp(), { viewport: PHONE, as: 'ada' })
  await page.getByText('Birch House').waitFor()
  expect(new URL(page.url()).hash).toBe('#/app/home')
  expect(await page.evaluate(() => (playedPhone?.pressBack(), playedPhone?.calls.at(-1)))).toEqual(['exitApp'])
  building.control.reply({ path: '/logout/', status: 500 })
  await logOut(page)
  await page.getByRole('button', { name: 'Try Again' }).click()
  await logOut(page)
  await login(page).waitFor()
})

test('a phone that tries again finds the login page, and a late refusal leaves it there', async () => {
  building.control.reply({ path: '/whoami*', status: 500 })
  const refuse = building.hold({ path: '/building/_current/', status: 403 })
  const page = await building.visit(building.phoneApp(), { viewport: PHONE })
  await page.getByRole('button', { name: 'Try Again' }).click()
  const password = page.frameLocator('iframe[title="In-app browser"]').getByLabel('Password')
  await password.waitFor()
  const refusal = page.waitForResponse('**/building/_current/')
  refuse()
  await refusal
  await page.waitForTimeout(300)
  expect(await password.count()).toBe(1)
})

test('a phone that cannot start can leave its server behind', async () => {
  building.control.reply({ path: '/whoami*', status: 500, times: 0 })
  const phoneScript = { answers: { confirm: { value: true } } }
  const page = await building.visit(`${building.phoneApp()}/?x=1`, { viewport: PHONE, as: 'ada', phoneScript })
  await page.evaluate(() => localStorage.setItem('leftover', 'yes'))
  const startedAnew = page.waitForEvent('load')
  await page.getByRole('button', { name: /^log out of http/ }).click()
  await startedAnew
  expect(page.url()).toBe(`${building.phoneApp()}/`)
  expect(await page.evaluate(() => localStorage.getItem('leftover'))).toBeNull()
})

test('a phone that is too old for the building is told so', async () => {
  const phoneScript = { device: { platform: 'iOS', version: '12.4' } }
  const page = await building.visit(building.phoneApp(), { viewport: PHONE, as: 'ada', phoneScript })
  await page.getByRole('heading', { name: 'Security Alert' }).waitFor()
  await page.getByText('Minimum OS version required: 14').waitFor()
})

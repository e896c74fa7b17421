import { describe, expect, test } from 'vitest'
import { axeViolations, DESKTOP, logOut, PHONE, useBuilding } from './visit'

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
  building.control.expireSession('ada')
  await page.keyboard.press('Enter')
  await page.getByLabel('Password').waitFor()
})

test('a browser tab switches user when a different user signs in from another tab', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.getByRole('heading', { name: 'Ada Moss' }).waitFor()
  const other = await page.context().newPage()
  await other.goto(page.url())
  await logOut(other)
  await other.getByLabel('E-mail').fill('bo@birch.test')
  await other.getByLabel('Password').fill('bo-demo')
  await other.keyboard.press('Enter')
  await page.getByRole('heading', { name: 'Bo Reed' }).waitFor()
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

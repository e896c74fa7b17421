import { describe, expect, test } from 'vitest'
import { axeViolations, DESKTOP, logOut, PHONE, useBuilding } from './visit'

const building = useBuilding()

describe.each([
  ['a phone', PHONE],
  ['a desktop', DESKTOP],
])('on %s', (_device, viewport) => {
  test('a newcomer signs in, comes back and leaves', async () => {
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
    await page.getByText('Birch House').waitFor()
    expect(new URL(page.url()).pathname, 'there is no such page').toBe('/app/home')
    expect(await axeViolations(page)).toEqual([])

    await page.reload()
    await page.getByText('Birch House').waitFor()
    await page.keyboard.press('Tab')
    await page.keyboard.press('Enter')
    expect(await page.evaluate(() => document.activeElement?.id), 'the first stop leads to the page').toBe(
      'contentMain',
    )
    await logOut(page)
    await page.getByLabel('Password').waitFor()
    await page.goBack()
    await page.getByLabel('Password').waitFor()
  })
})

test('a session that ended elsewhere says so and leads to the login page', async () => {
  const page = await building.visit('/', { as: 'ada', before: page => page.clock.install() })
  await page.getByText('Birch House').waitFor()
  // A refused answer to one of the first questions would lead there without a word.
  await page.waitForLoadState('networkidle')
  building.control.expireSession('ada')
  await page.clock.runFor(61000)
  await page.getByRole('dialog', { name: 'Your session has expired due to inactivity.' }).waitFor()
  expect(await axeViolations(page)).toEqual([])
  await page.keyboard.press('Enter')
  await page.getByLabel('Password').waitFor()
})

test('a tab follows when somebody else signs in in another', async () => {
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

test('who leaves their screen is signed out, also where the server hears of it late', async () => {
  building.control.user('ada', { session_timeout: 600 })
  const page = await building.visit('/', { as: 'ada', before: page => page.clock.install() })
  await page.getByText('Birch House').waitFor()
  building.control.reply({ path: '/logout/', status: 503 })
  await page.clock.runFor(601000)
  await page.getByRole('button', { name: 'OK' }).click()
  await page.getByLabel('Password').waitFor()
})

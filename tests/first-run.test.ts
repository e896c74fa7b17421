/*
 * Walks new users through choosing a building, from the first page to home, with server failures
 * along the way. The users differ in what they can choose: cleo picks country, city and building,
 * fay has a single building, and gus has none. The control object plants failing replies ahead of
 * the step that triggers them, so the order of those lines matters.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { PHONE, useBuilding } from './visit'

const building = useBuilding()

const choose = (page: Page, name: string) => page.getByRole('button', { name }).click()
const atHomeIn = (page: Page, name: string) => page.getByRole('main').getByText(name).waitFor()
const slide = (page: Page, text: string) => page.getByRole('dialog', { name: text })

/**
 * Drags from x = 200 by the given distance: 150 ends at 350, a swipe to the right, and -150 ends
 * at 50, a swipe to the left. The five steps produce intermediate move events, as a real drag
 * does.
 */
async function swipe(page: Page, distance: number) {
  await page.mouse.move(200, 300)
  await page.mouse.down()
  await page.mouse.move(200 + distance, 300, { steps: 5 })
  await page.mouse.up()
}

test('a new user on a phone picks a building and sees the intro slides, but not again after a reload', async () => {
  const page = await building.visit('/', { as: 'cleo', viewport: PHONE })
  await choose(page, 'Germany')
  await choose(page, 'Berlin')
  building.control.reply({ path: '/building/b-pav/', method: 'POST', status: 500 })
  await choose(page, 'Birch Pavilion')
  await page.getByRole('alert').getByText('The server encountered an error. Please try again.').waitFor()
  // This time the choice is accepted and reading the building fails instead, which must not keep
  // the intro from appearing.
  building.control.reply({ path: '/building/b-pav/', method: 'GET', status: 500 })
  await choose(page, 'Birch Pavilion')

  await slide(page, "Hi, I'm Auralo!").waitFor()
  // There is no slide before the first, so a swipe to the right must leave it in place.
  await swipe(page, 150)
  await slide(page, "Hi, I'm Auralo!").waitFor()
  await swipe(page, -150)
  await slide(page, 'Auralo helps you adjust the lighting').waitFor()
  await page.getByText('Auralo helps you adjust the lighting').click()
  await slide(page, 'you always find the easiest and quickest way').waitFor()
  await choose(page, "Let's Get Started!")
  await atHomeIn(page, 'Birch Pavilion')

  await page.reload()
  await atHomeIn(page, 'Birch Pavilion')
  expect(await page.getByRole('dialog').count()).toBe(0)
})

test('onboarding can be completed with the keyboard alone', async () => {
  const page = await building.visit('/', { as: 'cleo' })
  const press = async (name: string) => {
    const button = page.getByRole('button', { name })
    await button.waitFor()
    // Tabs until the button has the focus, at most five times and not at all if the step has
    // already focused it. A button further away is not reached, and Enter then goes to whatever
    // has the focus.
    for (let tabs = 0; tabs < 5 && !(await button.evaluate(each => each === document.activeElement)); tabs++)
      await page.keyboard.press('Tab')
    await page.keyboard.press('Enter')
  }
  for (const name of ['United States', 'Back to previous step', 'Germany', 'Berlin', 'Birch Pavilion'])
    await press(name)
  for (const name of ['Next', 'Next', "Let's Get Started!", 'Got it!']) await press(name)
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  expect(await page.evaluate(() => document.activeElement?.id)).toBe('contentMain')
})

test('selects the only building automatically, and offers a retry when that fails', async () => {
  building.control.place('fay', null)
  building.control.reply({ path: '/building/b-bay/', method: 'POST', status: 503 })
  const page = await building.visit('/', { as: 'fay' })
  await page.getByRole('heading', { name: 'Connectivity Error' }).waitFor()
  await choose(page, 'Try Again')
  await atHomeIn(page, 'Harbor Point')
  expect(await page.getByRole('dialog').count()).toBe(0)
})

test('a user without any building is told to contact an administrator and can log out', async () => {
  const page = await building.visit('/', { as: 'gus' })
  await page.getByRole('dialog', { name: 'Contact your administrator for help.' }).waitFor()
  await choose(page, 'Log Out')
  await page.getByLabel('Password').waitFor()
})

test('a phone browser first shows the app prompt with a sign-in link, but not after a reload', async () => {
  // The small viewport alone does not bring up the prompt, as the first test shows; it takes the
  // user agent of a phone's browser.
  const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) Version/17.4 Mobile/15E148 Safari/604.1'
  const page = await building.visit('/', { as: 'cleo', viewport: PHONE, userAgent })
  await page.locator('a[href^="auralo://localhost"][href*="/authenticate/"]').getByText('Launch the App').waitFor()
  await choose(page, 'Continue in browser')
  await page.getByRole('dialog', { name: 'Welcome to Auralo!' }).waitFor()
  await page.reload()
  await page.getByRole('dialog', { name: 'Welcome to Auralo!' }).waitFor()
  expect(await page.getByText('Launch the App').count()).toBe(0)
})

/*
 * Checks the frame around the pages: tabs, user menu, notifications, forms, survey and the phone's
 * Back button. Much of it is about focus, so the tests often press keys without focusing anything
 * first; a key then reaches its target only if the app has put the focus there. The fake phone in
 * the page records calls to the device, which is how leaving the app is observed.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { axeViolations, DESKTOP, PHONE, useBuilding, userMenu } from './visit'

const building = useBuilding()

test('on desktop, the tabs work by keyboard and the user menu closes on Escape and on Back', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.getByRole('tab', { name: 'Home', selected: true }).focus()
  const tabs = await page.getByRole('tab').allInnerTexts()
  // Assumes that Home is the first tab: one arrow press per position leads from it to Temperature,
  // so an index of 2 takes two presses.
  for (let step = tabs.indexOf('Temperature'); step > 0; step--) await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await page.getByRole('tab', { name: 'Temperature', selected: true }).waitFor()
  await page.getByRole('region', { name: 'Current location' }).getByText('Floor 3').waitFor()
  expect(await page.evaluate(() => document.activeElement?.id)).toBe('contentMain')

  const menu = page.getByRole('button', { name: 'Toggle User Menu' })
  await menu.click()
  expect(await axeViolations(page)).toEqual([])
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  expect(await menu.evaluate(button => button === document.activeElement)).toBe(true)

  await menu.click()
  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
})

test('reading a notification lowers the unread count', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.getByRole('button', { name: 'Notifications 5' }).click()
  await page.getByRole('button', { name: 'Lift B is out of order' }).click()
  await page.getByRole('tab', { name: 'My Locations' }).click()
  await page.getByText('recordings on floor 3').waitFor()
  expect(await axeViolations(page)).toEqual([])
  await page.mouse.click(400, 400)
  await page.getByRole('button', { name: 'Notifications 4' }).waitFor()
})

test('on a phone, notifications open as a page with a back button, and the focus follows', async () => {
  const page = await building.visit('/', { as: 'ada', viewport: PHONE, screen: PHONE })
  // Matches only while the main element itself has the focus, so waiting for it checks where the
  // focus went after both page changes.
  const main = page.locator('main:focus')
  await page.getByRole('button', { name: 'Notifications 5' }).click()
  await page.getByRole('heading', { name: 'Notifications' }).waitFor()
  await page.getByText('Lift B is out of order').waitFor()
  await main.waitFor()
  await page.getByRole('button', { name: 'Back' }).press('Enter')
  await page.getByRole('button', { name: 'Notifications 5' }).waitFor()
  await main.waitFor()
})

test('preferences can be loaded and saved on retry after server errors', async () => {
  const path = '/users/u-ada/preferences/'
  // Both failures have to be used up before the single click on "Try Again" can bring up the form.
  building.control.reply({ path, method: 'GET', status: 503, times: 2 })
  const page = await building.visit('/app/more/preferences', { as: 'ada' })
  await page.getByRole('heading', { name: 'Your Preferences' }).waitFor()
  await page.getByRole('button', { name: 'Try Again' }).click()
  const isResponder = page.getByRole('switch', { name: 'EHS Responder' })
  await isResponder.click()
  building.control.reply({ path, method: 'POST', status: 500 })
  const save = page.getByRole('button', { name: 'Save workspace preferences' })
  await save.click()
  await page.getByText('Something went wrong during saving preferences').waitFor()
  await save.click()
  await page.getByText('Preferences have been updated.').waitFor()
  expect(await axeViolations(page)).toEqual([])
  await page.reload()
  await isResponder.waitFor()
  expect(await isResponder.getAttribute('aria-checked')).toBe('true')
})

test('the invitation and support forms work by keyboard', async () => {
  const page = await building.visit('/app/more/share', { as: 'ada' })
  await page.getByLabel('Invite your coworkers!').fill('bo@birch.test, cleo')
  await page.getByRole('button', { name: 'Invite' }).press('Enter')
  await page.getByText("Those email addresses don't quite look right.").waitFor()
  await page.keyboard.press('End')
  await page.keyboard.type('@birch.test')
  await page.getByRole('button', { name: 'Invite' }).press('Enter')
  await page.getByRole('heading', { name: 'Thanks!' }).waitFor()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await page.getByLabel('Invite your coworkers!').waitFor()

  await userMenu(page).press('Enter')
  await page.getByRole('button', { name: 'Contact Support' }).press('Enter')
  await page.getByRole('link', { name: 'Visit the Help Center' }).waitFor()
  // One Tab must lead to the message field and the next to the button that sends it. The closing
  // Enter has no Tab before it, so the thanks dialog must focus its own button.
  await page.keyboard.press('Tab')
  await page.keyboard.type('The lift sings.')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await page.getByRole('dialog', { name: 'Thanks!' }).waitFor()
  await page.keyboard.press('Enter')
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
})

test.each([
  ['a phone', PHONE],
  ['a desktop', DESKTOP],
])('on %s, the survey and its prompt cover neither the page nor the user menu', async (_device, viewport) => {
  const page = await building.visit('/app/more/about', { as: 'eve', viewport })
  const prompt = page.getByRole('alert').filter({ hasText: 'Please answer 3 quick questions.' })
  await prompt.waitFor()
  // Playwright clicks only when the target would receive the pointer event, so this click fails if
  // the prompt lies over the button.
  await userMenu(page).click()
  await page.keyboard.press('Escape')
  await prompt.getByRole('button', { name: 'OK' }).click()

  expect(
    await page.getByRole('button', { name: 'Skip to Navigation' }).count(),
    'no skip button without navigation tabs',
  ).toBe(0)
  const survey = page.getByRole('region', { name: 'Please answer 3 quick questions.' })
  const end = page.getByText('*You may only have access')
  // The numbers of radio buttons in the three questions. Waiting for the last one, such as index
  // 10 of 11, lets the question finish rendering before the exact count is taken.
  for (const options of [5, 5, 11]) {
    await survey
      .getByRole('radio')
      .nth(options - 1)
      .waitFor()
    expect(await survey.getByRole('radio').count()).toBe(options)
    expect(await axeViolations(page)).toEqual([])
    await end.scrollIntoViewIfNeeded()
    const [above, below] = [await end.boundingBox(), await survey.boundingBox()]
    // The page's last text, scrolled into view, must end where the survey begins or higher: text
    // at y = 500 with a height of 20 needs a survey at 520 or below.
    expect(above!.y + above!.height).toBeLessThanOrEqual(below!.y)
    await page.keyboard.press('Tab')
    await page.keyboard.press('Space')
    // The first two questions both have five options, so their counts cannot tell them apart. The
    // checked radio button disappearing shows that the answered question has gone.
    await survey.getByRole('radio', { checked: true }).waitFor({ state: 'detached' })
  }
  await page.getByRole('heading', { name: 'Thank you!' }).waitFor()
})

/**
 * Runs in the page. On Apple's devices a press focuses a button only if it has a `tabindex`, and otherwise its nearest
 * focusable ancestor.
 */
function actLikeApple() {
  Object.defineProperty(navigator, 'vendor', { value: 'Apple Computer, Inc.' })
  addEventListener('mousedown', event => {
    const button = (event.target as Element).closest('button')
    if (!button || button.hasAttribute('tabindex')) return
    // Cancelling the press keeps the browser from focusing the button, while the click event still
    // follows.
    event.preventDefault()
    button.parentElement?.closest<HTMLElement>('[tabindex]')?.focus()
  })
}

test('on Apple’s devices, a dropdown’s button closes it and a popup returns the focus to its opener', async () => {
  // An init script runs before the page's own scripts, so the app sees the changed vendor from its
  // start.
  const page = await building.visit('/', { as: 'ada', before: page => page.addInitScript(actLikeApple) })
  const dropdown = page.locator('.current-weather').getByRole('button')
  await dropdown.click()
  await page.getByRole('menu').waitFor()
  // If the press moves the focus, a dropdown closing on that change would be opened again by the
  // click that follows.
  await dropdown.click()
  await page.getByRole('menu').waitFor({ state: 'hidden' })

  await userMenu(page).click()
  await page.getByRole('dialog').waitFor()
  await page.keyboard.press('Escape')
  await page.locator('[name=toggleUserMenu]:focus').waitFor()
})

test('the phone’s Back button closes what is open before it leaves the app', async () => {
  // Presses Back and tells whether the app has asked to exit at any point since this page was
  // opened. Without a fake phone in the page the result is undefined, which matches neither true
  // nor false.
  const pressBack = (page: Page) =>
    page.evaluate(() => (activeFakePhone?.pressBack(), activeFakePhone?.calls.some(([name]) => name === 'exitApp')))
  const page = await building.visit(building.phoneApp(), { viewport: PHONE, as: 'ada' })
  await page.getByRole('button', { name: 'See More' }).first().click()
  const dialog = page.getByRole('dialog')
  await dialog.waitFor()
  expect(await pressBack(page)).toBe(false)
  await dialog.waitFor({ state: 'hidden' })

  await page.evaluate(() => (location.hash = '/app/location'))
  await page.getByRole('button', { name: 'Toggle Map Menu' }).click()
  // The presses peel off one layer at a time: the first closes the map menu and keeps the address,
  // the second returns home, and the third exits.
  await pressBack(page)
  await page.getByRole('button', { name: 'Toggle Map Menu', expanded: false }).waitFor()
  expect(new URL(page.url()).hash).toBe('#/app/location')
  await pressBack(page)
  await page.waitForURL('**/#/app/home')
  expect(await pressBack(page)).toBe(true)

  const guest = await building.visit(building.phoneApp(), { viewport: PHONE, as: 'eve' })
  await guest.getByRole('button', { name: 'OK', exact: true }).click()
  const survey = guest.getByRole('region', { name: 'Please answer 3 quick questions.' })
  await survey.waitFor()
  expect(await pressBack(guest)).toBe(false)
  await survey.waitFor({ state: 'hidden' })

  const newcomer = await building.visit(building.phoneApp(), { viewport: PHONE, as: 'cleo' })
  await newcomer.getByRole('button', { name: 'Germany' }).click()
  await newcomer.getByText('Please select a city').waitFor()
  expect(await pressBack(newcomer)).toBe(false)
  await newcomer.getByRole('button', { name: 'Germany' }).waitFor()
  expect(await pressBack(newcomer), 'the first step has no way back').toBe(false)
  expect(await newcomer.getByRole('dialog').count()).toBe(1)
})

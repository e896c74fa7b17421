import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { DESKTOP, PHONE, useBuilding } from './visit'

const building = useBuilding()
const ZONE = 'za-hq-3-5'

async function open(as: string, more: Parameters<typeof building.visit>[1] = {}) {
  building.control.place(as, ZONE)
  const page = await building.visit('/app/temperature', { as, before: page => page.clock.install(), ...more })
  await key(page, 'Warm').waitFor()
  return page
}
const key = (page: Page, name: string) => page.getByRole('button', { name: `${name} My Space` })
const isLocked = (page: Page) => key(page, 'Cool').getAttribute('aria-disabled')

/** The building's clock and the page's. */
async function pass(page: Page, seconds: number) {
  building.control.advance(seconds * 1000)
  await page.clock.fastForward(seconds * 1000)
}

test.each([
  ['ada', PHONE, '°C'],
  ['bo', DESKTOP, '°F'],
])('a vote of %s runs from the tap to its end', async (as, viewport, unit) => {
  const page = await open(as, { viewport })
  const number = page.locator('.temperature-switcher__number')
  expect(parseInt((await number.textContent())!) > 40).toBe(unit === '°F')

  await key(page, 'Cool').click()
  await page.getByRole('heading', { name: 'Sending your request.' }).waitFor()
  await page.getByText('You can make another request in 10 minutes.').waitFor()
  await pass(page, 5)
  await page.getByText('Your zone should get cooler shortly.').waitFor()
  await pass(page, 20)
  await page.getByRole('heading', { name: 'MAXIMUM COOLING' }).waitFor()
  await pass(page, 420)
  await page.getByText('You can make another request in 3 minutes.').waitFor()
  await pass(page, 240)
  await number.waitFor()
  await expect.poll(() => isLocked(page)).toBeNull()
})

test('what a colleague wished is not undone without a question, also by keyboard', async () => {
  building.control.vote(ZONE, 'toohot')
  const page = await open('ada')
  const votes = () => building.control.requests(`/building/hq/complain/id:${ZONE}/toocold/`).length
  const ask = async () => {
    await key(page, 'Warm').press('Enter')
    await page.getByRole('dialog', { name: 'Differing Opinions in Your Zone' }).waitFor()
  }
  await ask()
  await page.getByRole('button', { name: 'Cancel request' }).press('Enter')
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  expect([votes(), await isLocked(page)]).toEqual([0, null])

  await ask()
  await page.keyboard.press('Enter')
  await pass(page, 5)
  await page.getByText('no changes to the current settings for 20 minutes.').waitFor()
  expect(votes()).toBe(1)
})

test('a question goes with its page', async () => {
  building.control.vote(ZONE, 'toohot')
  const page = await open('ada')
  for (const name of ['Home', 'Temperature']) await page.getByRole('tab', { name }).click()
  await key(page, 'Warm').click()
  await page.getByRole('dialog').waitFor()
  await page.goBack()
  await page.getByRole('heading', { name: 'Ada Moss' }).waitFor()
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
})

test('a cancelled request stops', async () => {
  const page = await open('ada')
  await key(page, 'Warm').click()
  await pass(page, 5)
  await page.getByRole('button', { name: 'cancel' }).click()
  await page.getByRole('button', { name: 'Yes' }).click()
  await page.getByText('Your request will be cancelled shortly.').waitFor()
  await page.getByRole('button', { name: 'ok' }).click()
  await pass(page, 5)
  await page.getByRole('heading', { name: 'Current Status' }).waitFor()
})

test('who cannot be heard learns so, and tries again', async () => {
  const page = await open('ada')
  await page.route('**/complain/**', route => route.abort(), { times: 1 })
  await key(page, 'Cool').click()
  await page.getByRole('heading', { name: 'Communication Error' }).waitFor()
  expect(await isLocked(page)).toBeNull()
  await key(page, 'Cool').click()
  await page.getByRole('heading', { name: 'Sending your request.' }).waitFor()
  await pass(page, 5)
  await page.getByText('Your zone should get cooler shortly.').waitFor()
})

test('an announcement that was closed stays away, and the next one shows', async () => {
  const announce = (...ids: number[]) => {
    const error = ids.map(id => ({ id, headline: `<b>Notice</b> ${id}`, body: '', dismissable: true }))
    building.control.reply({ path: '/building/_current/', times: 0, merge: { announcements: { error, warning: [] } } })
  }
  announce(7)
  const page = await open('ada')
  await page.getByText('Notice 7').waitFor()
  await page.getByRole('button', { name: 'Close' }).click()
  await page.getByText('Notice 7').waitFor({ state: 'hidden' })
  announce(7, 8)
  await page.reload()
  await page.getByText('Notice 8').waitFor()
  expect(await page.getByText('Notice 7').count()).toBe(0)
  await page.getByRole('button', { name: 'Close' }).click()
  await page.reload()
  await key(page, 'Warm').waitFor()
  expect(await page.getByText('Notice').count()).toBe(0)
})

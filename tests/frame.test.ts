import { expect, test } from 'vitest'
import { barriers, PHONE, useBuilding } from './visit'

const building = useBuilding()

test('somebody at a desk finds their way by keyboard', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.getByRole('tab', { name: 'Home', selected: true }).focus()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await page.getByRole('tab', { name: 'Temperature', selected: true }).waitFor()
  await page.getByRole('region', { name: 'Current location' }).getByText('Floor 3').waitFor()
  expect(await page.evaluate(() => document.activeElement?.id)).toBe('contentMain')

  const menu = page.getByRole('button', { name: 'Toggle User Menu' })
  await menu.click()
  expect(await barriers(page)).toEqual([])
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  expect(await menu.evaluate(button => button === document.activeElement)).toBe(true)
})

test('a notice counts until it is read', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await page.getByRole('button', { name: 'Notifications 5' }).click()
  await page.getByRole('button', { name: 'Lift B is out of order' }).click()
  await page.getByRole('tab', { name: 'My Locations' }).click()
  await page.getByText('recordings on floor 3').waitFor()
  expect(await barriers(page)).toEqual([])
  await page.mouse.click(400, 400)
  await page.getByRole('button', { name: 'Notifications 4' }).waitFor()
})

test('on a phone the notices have a page, from which one gets back', async () => {
  const page = await building.visit('/', { as: 'ada', viewport: PHONE, screen: PHONE })
  await page.getByRole('button', { name: 'Notifications 5' }).click()
  await page.getByRole('heading', { name: 'Notifications' }).waitFor()
  await page.getByText('Lift B is out of order').waitFor()
  await page.getByRole('button', { name: 'Back' }).click()
  await page.getByRole('button', { name: 'Notifications 5' }).waitFor()
})

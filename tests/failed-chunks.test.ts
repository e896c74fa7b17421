/*
 * Blocks two lazily loaded chunks in turn and checks that "Try Again" recovers from both failures
 * in place. The address typed at the start is the probe: finding it at the end shows that no
 * reload took place.
 */
import { expect, test } from 'vitest'
import { DESKTOP, useBuilding, userMenu } from './visit'

const building = useBuilding()

test('"Try Again" loads the failed chunks of a dialog and the notifications without a reload', async () => {
  const page = await building.visit('/app/more/share', { as: 'ada', viewport: DESKTOP })
  await page.locator('#emailAddresses').fill('bo@birch.test')
  const chunks = /\/(contact-support-modal|user-notification-content)-[^/]*\.(js|css)/
  async function tryAgain() {
    const button = page.getByRole('button', { name: 'Try Again' })
    await button.waitFor()
    // The block has to be lifted before the click, because the retry requests files matching the
    // same pattern and would be aborted again.
    await page.unroute(chunks)
    await button.click()
  }

  await page.route(chunks, route => route.abort())
  await userMenu(page).click()
  await page.getByRole('button', { name: 'Contact Support' }).click()
  await tryAgain()
  await page.getByRole('dialog', { name: 'Contact Support' }).getByRole('button', { name: 'Close' }).click()

  await page.route(chunks, route => route.abort())
  await page.locator('[name=userNotificationButton]').click()
  await tryAgain()
  await page.getByRole('tab', { name: 'General' }).waitFor()
  expect(await page.locator('#emailAddresses').inputValue()).toBe('bo@birch.test')
})

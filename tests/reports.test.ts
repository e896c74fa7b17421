/*
 * Checks what the app reports about itself: errors and analytics events, collected by the demo
 * server and read back as text. Tests cause an error or simply open the page, and then poll the
 * received text, because reports leave the page with a delay. Where something must be absent, the
 * check comes after a report that is known to have arrived, or after a wait longer than the
 * sending interval.
 */
import { beforeEach, expect, test } from 'vitest'
import { PHONE, useBuilding, userMenu } from './visit'

const building = useBuilding()
// Bo's check-in reminder would otherwise cover the page.
beforeEach(() => building.control.checkIn('r-bo-1', { isModalShown: true }))
const { received } = building

test.each([
  ['web page', () => '/', {}, '"release":"1.0"', '"Platform":"web"'],
  ['phone app', building.phoneApp, { viewport: PHONE }, '"release":"2.202.2306"', '"Platform":"iOS"'],
])(
  'the %s sends analytics and error reports, with secrets redacted',
  async (_name, address, options, release, platform) => {
    const page = await building.visit(address(), { as: 'bo', ...options })
    await page.getByRole('main').getByText('Birch House').first().waitFor()
    // The harmless resize message is sent first, so once the second error has arrived, a missing
    // first one has been filtered out and is not just late.
    await page.evaluate(() => {
      const error = new Error('No answer from /authenticate/s3cret/?email=ada@birch.test')
      dispatchEvent(new ErrorEvent('error', { message: 'ResizeObserver loop limit exceeded', error: null }))
      dispatchEvent(new ErrorEvent('error', { error }))
    })
    // The closing quote directly after the slash proves that the query with the e-mail address is
    // gone, and not only the token.
    await expect.poll(() => received('/api/1/envelope')).toContain('"No answer from /authenticate/…/"')
    for (const part of ['"encrypted_user_id":"u-bo"', release]) expect(received('/api/1/envelope')).toContain(part)
    expect(received('/api/1/envelope')).not.toMatch(/ResizeObserver|"value":"null"/)

    // Analytics events are sent in batches every five seconds.
    await expect.poll(() => received('/analytics/track')).toContain('"event":"Page Transition"')
    for (const part of ['"event":"Page Hit"', platform]) expect(received('/analytics/track')).toContain(part)
  },
)

test('reports an error that Vue catches in a component', async () => {
  const page = await building.visit('/', { as: 'bo' })
  await page.getByRole('main').getByText('Birch House').first().waitFor()
  const menu = await userMenu(page).elementHandle()
  // The menu observes its content when it is mounted.
  await page.evaluate(() => {
    // Replaced after the page has loaded, so the failure strikes when the click mounts the menu's
    // content, inside a component.
    window.MutationObserver = class extends MutationObserver {
      override observe() {
        throw new Error('failed in a component')
      }
    }
  })
  await menu!.dispatchEvent('click')
  await expect.poll(() => received('/api/1/envelope')).toContain('failed in a component')
})

test('sends no analytics when tracking is disabled for the user', async () => {
  building.control.user('bo', { enable_tracking: false })
  const page = await building.visit('/', { as: 'bo' })
  // The test passes when the wait times out. Eight seconds are longer than one five-second batch.
  await expect(page.waitForRequest(/analytics/, { timeout: 8000 })).rejects.toThrow('Timeout')
})

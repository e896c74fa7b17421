/*
 * Runs the kiosk page on a large screen in Berlin time and checks that it looks after itself: it
 * resets when idle, reloads, recovers from failed requests and stays on its own URL. `openKiosk`
 * gives the server and the browser the same time, and the tests then move the installed browser
 * clock forward instead of waiting. The marker found by `star` serves as the sign that the map is
 * shown and as the measure of where it has moved.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { tapPlace } from './floor-plan'
import { axeViolations, button, useBuilding } from './visit'

const building = useBuilding()
/** Monday, 10:07 in Berlin. */
const NOW = '2026-12-21T09:07:00Z'

function openKiosk(
  as = 'kiosk',
  { now = NOW, prepare }: { now?: string; prepare?: (page: Page) => Promise<unknown> } = {},
) {
  building.control.setTime(now)
  // The clock is installed before the page loads, so the app's timers belong to it and
  // `fastForward` can fire them. `prepare` runs afterwards but still ahead of the first request,
  // in time to block routes.
  const before = (page: Page) => page.clock.install({ time: now }).then(() => prepare?.(page))
  return building.visit('/kiosk?zoom=1.5', {
    as,
    before,
    timezoneId: 'Europe/Berlin',
    viewport: { width: 1920, height: 1080 },
  })
}
const star = (page: Page) => page.locator('.kiosk-marker')

test('resets the map when idle, never changes the user’s location and blocks navigation away', async () => {
  const page = await openKiosk()
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  expect(await axeViolations(page)).toEqual([])
  const start = await star(page).boundingBox()

  await button(page, 'Amenities').click()
  await button(page, 'Today (21-Dec)').click()
  await button(page, /December 22/).click()
  await tapPlace(page.locator('.id-zr-hq-1-4').first())
  await page.locator('.location-popup').waitFor()
  await button(page, 'Zoom in').click()
  // Without proof that the map has moved, finding the marker back at its start would say nothing
  // about the reset.
  await expect.poll(() => star(page).boundingBox()).not.toEqual(start)

  await page.clock.fastForward(30_000)
  await page.locator('.location-popup').waitFor({ state: 'detached' })
  await button(page, 'Today (21-Dec)').waitFor()
  expect(await button(page, 'Amenities').getAttribute('aria-pressed')).toBe('true')
  await expect.poll(async () => (await star(page).boundingBox())!.y).toBeCloseTo(start!.y, -1)
  expect(building.control.requests().filter(({ method, path }) => method === 'POST' && /zone/.test(path))).toEqual([])

  // `pushState` fires no event by itself, so `popstate` is dispatched by hand to make the app
  // notice the new URL.
  await page.evaluate(() => {
    history.pushState(null, '', '/app/home')
    dispatchEvent(new PopStateEvent('popstate'))
  })
  await page.waitForURL(/kiosk\?zoom=1.5/)
  expect(await star(page).count()).toBe(1)
})

test('reloads once after 24 hours, also in the last hour of the day on which the clocks go back', async () => {
  const page = await openKiosk('kiosk', { now: '2026-10-25T10:07:00+01:00' })
  await star(page).waitFor()
  let loads = 0
  page.on('request', request => request.isNavigationRequest() && loads++)
  const reloaded = page.waitForEvent('load')
  // 10:07 plus 13:10 hours is 23:17. As this day has 25 hours in Berlin, 24 hours and 17 minutes
  // have then passed since midnight, although the date is still the same.
  await page.clock.fastForward('13:10:00')
  await reloaded
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  expect(loads).toBe(1)
})

test('recovers without a tap when the building data failed to load', async () => {
  const page = await openKiosk('kiosk', { prepare: page => page.route('**/location_data/**', route => route.abort()) })
  await button(page, /try again/i).waitFor()
  expect(await button(page, /log out/i).count()).toBe(0)
  await page.unrouteAll()
  await page.clock.fastForward(60_000)
  await star(page).waitFor()
})

test('a user without a location gets a notice instead of the building picker', async () => {
  const page = await openKiosk('cleo')
  await page.getByText('No Floor Selected').waitFor()
  expect(await page.getByRole('dialog').count()).toBe(0)
})

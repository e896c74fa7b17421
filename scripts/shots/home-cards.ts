/*
 * Shoots the home page's cards. `homeShot` sets the building and the page to the same time, opens
 * the page, waits for its data and runs `act`, which brings a card into the wanted state.
 * `options` is spread last, so it can replace the defaults.
 */
import type { Page } from 'playwright'
import { viewports, waitUntilLoaded, type Shot } from '../shot'

const NOW = '2026-12-21T10:10:00Z'

const cardOf = (page: Page, name: string) => page.getByRole('article', { name, exact: true })

/** A shot of the home page after `act`, on a Monday morning. */
const homeShot = (name: string, act: (page: Page) => Promise<unknown>, options: Partial<Shot> = {}): Shot => ({
  name: `home-cards-${name}`,
  user: 'ada',
  async show(page, { url, control }) {
    control.setTime(NOW)
    await page.clock.setSystemTime(NOW)
    await page.goto(url)
    await waitUntilLoaded(page)
    await act(page)
  },
  ...options,
})

async function bookLocker(page: Page) {
  await page.getByLabel('Locker banks').selectOption({ label: 'Lobby' })
  await page.getByLabel('Locker groups').selectOption({ label: 'Small' })
  await page.getByRole('button', { name: 'Book Locker' }).click()
}

async function unlockAndCallLift(page: Page) {
  await bookLocker(page)
  await page.getByRole('button', { name: 'Unlock' }).click()
  await page.getByLabel('From', { exact: true }).selectOption({ index: 1 })
  await page.getByLabel('To', { exact: true }).selectOption({ index: 2 })
  await page.getByRole('button', { name: 'Call Lift' }).click()
  // The picture waits for this second of the countdown, so it shows the same number each time. If
  // the count is already below 11 here, the wait times out.
  await page.getByRole('button', { name: 'Locks in 11s' }).waitFor()
  // Without `fullPage` the picture holds just the viewport, so the card must be inside it.
  await cardOf(page, 'Locker Card').evaluate(card => card.scrollIntoView())
}

const openFrom = (card: string, button: string) => async (page: Page) => {
  await cardOf(page, card).getByRole('button', { name: button }).click()
  await page.getByRole('dialog').waitFor()
}

/**
 * `all` is made once per viewport, because the height differs: 7000 on the narrow phone, 5000 on
 * the desktop.
 */
export const shots: Shot[] = [
  ...(['phone', 'desktop'] as const).map(on =>
    homeShot('all', page => cardOf(page, 'Ask').waitFor(), {
      on: [on],
      browser: { viewport: { width: viewports[on].width, height: on === 'phone' ? 7000 : 5000 } },
    }),
  ),
  homeShot('in-use', unlockAndCallLift),
  homeShot('departures', openFrom('Transit Card', 'See More')),
  homeShot('meetings', openFrom('Meetings Card', 'View all meetings')),
  homeShot('parking', openFrom('Parking Card', 'View More')),
]

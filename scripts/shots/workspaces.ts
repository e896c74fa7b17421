/*
 * Shoots reservations on the workspace page and on the home page's cards. `shot` checks in one
 * booking, opens the path, waits for the page's data and runs `act`. `options` comes last, so
 * `today-only` signs in `fay` instead of `ada`.
 */
import type { Page } from 'playwright'
import { waitUntilLoaded, type Shot } from '../shot'

const PAGE = '/app/workspace-reservation'

const shot = (name: string, path: string, act: (page: Page) => Promise<unknown>, options?: Partial<Shot>): Shot => ({
  name: `workspaces-${name}`,
  user: 'ada',
  now: '2026-01-14T08:10:00Z',
  async show(page, { url, control }) {
    control.checkIn('r-bo-1', { isModalShown: true })
    await page.goto(url + path)
    await waitUntilLoaded(page)
    await act(page)
  },
  ...options,
})

/**
 * A pattern may fit several buttons, and `last` takes the one latest in the document.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()

async function reserveForMe(page: Page) {
  await press(page, /^Reserve /)
  await press(page, 'Reserve for me')
  await page.getByText('Your Reservation', { exact: true }).waitFor()
}

async function submitEmptyVisitor(page: Page) {
  await press(page, /^Reserve /)
  await press(page, 'Reserve for someone else')
  // Enter sends the form with the email still empty.
  await page.getByLabel('Email').press('Enter')
}

/**
 * Aligns the card's bottom with the viewport's, so that the card's end is in the picture.
 */
const showCard = (name: string) => (page: Page) =>
  page.getByRole('group', { name }).evaluate(card => card.scrollIntoView({ block: 'end' }))

export const shots: Shot[] = [
  shot('reserved', PAGE, reserveForMe, { fullPage: true }),
  shot('confirm', PAGE, page => press(page, /^Reserve /), { on: ['phone'] }),
  shot('visitor', PAGE, submitEmptyVisitor, { on: ['phone'] }),
  shot('today-only', PAGE, page => press(page, 'About reservations'), { user: 'fay' }),
  shot('card', '/app/home', async page => {
    await page.getByRole('link', { name: 'See Reservation Schedule' }).click()
    await reserveForMe(page)
    // Returns to the home page, which by now has the reservation to show.
    await page.goBack()
    await waitUntilLoaded(page)
  }),
  shot('booking-cards', '/app/home', showCard('Scheduled Desk Bookings'), { user: 'bo' }),
]

/*
 * Shoots the room booking form, its edit form and the list of bookings for Ada. `shot` opens a
 * path, waits until the network rests and runs `act` if there is one. The browser runs on Berlin
 * time, where `NOW` is 10:07.
 */
import type { Page } from 'playwright'
import type { Shot } from '../shot'

/** A Monday morning in Berlin. */
const NOW = '2026-12-21T09:07:00Z'
const ROOM = '/app/rooms/fhq3/zr-hq-3-1'

const shot = (name: string, path: string, act?: (page: Page) => Promise<unknown>): Shot => ({
  name,
  user: 'ada',
  now: NOW,
  browser: { timezoneId: 'Europe/Berlin' },
  async show(page, { url }) {
    await page.goto(url + path, { waitUntil: 'networkidle' })
    await act?.(page)
  },
})

export const shots: Shot[] = [
  shot('room-booking', `${ROOM}/book`),
  shot('room-booking-calendar', '/app/rooms/fhq3/zr-hq-3-11/book', async page => {
    await page.getByLabel('Select Date').click()
    // Brings the form's button into the viewport, which is as much as the picture holds.
    await page.getByRole('button', { name: 'Complete Booking' }).scrollIntoViewIfNeeded()
  }),
  shot('room-booking-edit', `${ROOM}/booking/r-ada-room/edit`, async page => {
    await page.getByRole('button', { name: 'Add guests', exact: true }).click()
    await page.getByRole('button', { name: 'Additional details' }).click()
    await page.getByRole('button', { name: 'Confirm' }).scrollIntoViewIfNeeded()
  }),
  {
    ...shot('room-booking-guests', `${ROOM}/booking/r-ada-room/edit`, async page => {
      await page.getByRole('button', { name: 'Add guests', exact: true }).click()
      // The label holds the number of guests, so the reservation must have two of them for this
      // press to work.
      await page.getByRole('button', { name: '2 guests added' }).click()
      await page.getByRole('dialog').getByRole('combobox').press('ArrowDown')
    }),
    on: ['phone'],
  },
  shot('room-booking-reservations', `${ROOM}/book?reservations=true`),
  shot('room-booking-unknown-room', '/app/rooms/fhq3/unknown/book'),
  shot('room-booking-list', '/app/room-bookings'),
]

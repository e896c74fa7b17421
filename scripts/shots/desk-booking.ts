/*
 * Shoots the desk pages and the booking list for Ada. `deskShot` turns a name, a path and optional
 * steps into a `Shot`: `prepare` changes the demo building before the page opens, and `act` works
 * the page once it has loaded. It signs Ada in and sets both clocks itself, so the shots carry
 * neither `user` nor `now`.
 */
import type { Page } from 'playwright'
import type { Shot, ShotContext } from '../shot'

const NOW = '2026-01-14T08:10:00Z'
const FREE_DESK = '/app/desks/fhq3/d-hq-3-241'
const OWN_DESK = '/app/desks/fhq3/d-hq-3-247'

interface Steps {
  prepare?: (control: ShotContext['control']) => unknown
  act?: (page: Page) => Promise<unknown>
}

/** A page as Ada sees it on a Wednesday morning. */
const deskShot = (name: string, path: string, { prepare, act }: Steps = {}): Shot => ({
  name,
  browser: { timezoneId: 'Europe/Berlin' },
  async show(page, { url, control }) {
    // Resetting comes first, so `prepare` and the session work on the fresh state.
    control.reset({ now: NOW })
    prepare?.(control)
    await page.context().addCookies(Object.entries(control.session('ada')).map(([name, value]) => ({ name, value, url })))
    await page.clock.install({ time: NOW })
    await page.goto(url + path, { waitUntil: 'networkidle' })
    await act?.(page)
    await page.waitForTimeout(600)
  },
})

/**
 * Names match in part here, so several buttons may fit; `last` picks the one latest in the
 * document.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name }).last().click()
const remind: Steps['prepare'] = control => control.checkIn('r-ada-1', { isModalShown: false })

export const shots: Shot[] = [
  deskShot('desk-booking', `${FREE_DESK}/book?defaultDate=${Date.parse('2026-01-16T08:00Z')}`, {
    prepare(control) {
      control.building('b-hq', { deskReservationIncrement: 'hourly' })
      // In Berlin this is 16:00 to 18:00, on the day that `defaultDate` names.
      control.book('bo', 'd-hq-3-241', '2026-01-16T15:00Z', '2026-01-16T17:00Z')
    },
  }),
  deskShot('desk-booking-calendar', OWN_DESK, {
    async act(page) {
      await page.getByLabel('Select Date').click()
      for (const day of [16, 20]) await press(page, `January ${day}, 2026`)
    },
  }),
  deskShot('desk-booking-conflict', `${FREE_DESK}/book?defaultDate=${Date.parse(NOW)}`, {
    act: page => press(page, 'Complete booking'),
  }),
  deskShot('desk-booking-tab', OWN_DESK, { act: page => page.getByRole('tab', { name: 'Bookings' }).click() }),
  deskShot('desk-booking-details', `${OWN_DESK}/booking/r-ada-2`),
  deskShot('desk-booking-list', '/app/desk-bookings'),
  deskShot('desk-booking-reminder', '/app/desk-bookings', { prepare: remind }),
  deskShot('desk-booking-checked-in', '/app/desk-bookings', { act: page => page.getByText('Check-In').first().click() }),
]

/*
 * Drives the desk booking form, the booking list and the check-in reminder in a browser page
 * against the demo building, and checks both what the user reads and what the page sends. `open`
 * resets the building, empties the shared `messages` and records the page's WebSocket frames from
 * then on. Tests act through the page, or through `building.control` for the server and other
 * users, and read the outcome with `sent` and `reserved`. Since that state is module-wide, a
 * second `open` within a test would wipe it.
 */
import type { BrowserContextOptions, Page } from 'playwright'
import { expect, test } from 'vitest'
import type { ClientFrame } from '../src/base/records/stream'
import { answerPrompt, axeViolations, button, PHONE, useBuilding, waitForPrompt } from './visit'

const building = useBuilding()

/** A Wednesday, 9:10 in Berlin. Ada has desk 247 today and tomorrow; desks 241 to 246 are free. */
const NOW = '2026-01-14T08:10:00Z'
const FREE_DESK = '/app/desks/fhq3/d-hq-3-241'
const MINUTE = 60_000

interface Options extends BrowserContextOptions {
  as?: string
  now?: string
  /** Prepares the demo building after its clock has been set. */
  prepare?: () => unknown
}

/** What the page of the current test has sent over the data stream. */
let messages: ClientFrame['messages'] = []

/**
 * The reset comes first, so that the opening hours and whatever `prepare` books land in the fresh
 * building. `now` goes to the building and to the page, which have to agree on which days are
 * past. `options` is spread after `timezoneId`, so a test can replace Berlin.
 */
function open(address: string, { as = 'ada', now = NOW, prepare, ...options }: Options = {}) {
  building.control.reset({ now })
  // Berlin is one hour ahead of UTC in January, so a full day from 08:00 to 18:00 appears in the
  // assertions as 07:00-17:00. Days 6 and 7 take out Saturday and Sunday, here January 17 and 18.
  building.control.building('b-hq', {
    deskReservationStart: '08:00',
    deskReservationEnd: '18:00',
    nonWorkingDays: [6, 7],
  })
  prepare?.()
  messages = []
  function before(page: Page) {
    // Attached before the page opens its socket, since earlier frames would not be reported. One
    // frame can carry several messages, which end up in one list in sending order.
    page.on('websocket', socket =>
      socket.on('framesent', ({ payload }) => messages.push(...(JSON.parse(String(payload)) as ClientFrame).messages)),
    )
    // Besides the date, this puts the page's timers under the control of the tests, which `runFor`
    // and `fastForward` below depend on.
    return page.clock.install({ time: now })
  }
  return building.visit(address, { as, timezoneId: 'Europe/Berlin', before, ...options })
}

const day = (page: Page, date: number) => page.getByRole('grid').getByRole('button', { name: `January ${date}, 2026` })
const dateField = (page: Page) => page.getByLabel('Select Date')

/**
 * With `asRange`, the two dates are the ends of a range. The calendar's position is compared
 * before and after the clicks, because a form that grows above it would push the days away from
 * under the pointer.
 */
async function pickDays(page: Page, dates: number[], { asRange = false } = {}) {
  await dateField(page).click()
  if (asRange) await page.getByRole('switch').click()
  const calendar = await page.getByRole('grid').boundingBox()
  for (const date of dates) await day(page, date).click()
  expect((await page.getByRole('grid').boundingBox())?.y, 'the place of the open calendar').toBe(calendar?.y)
}

/** The `requestMap` of each desk action of this kind that the page has sent. */
const sent = (action: string) =>
  messages
    .filter(({ actionStr, dataType }) => actionStr === action && dataType === 'desk')
    .map(({ requestMap }) => requestMap!)

/** The booked intervals in UTC, such as "19 07:00-17:00". */
const reserved = () =>
  sent('reserve')
    .flatMap(({ book }) => book as { startDate: number; endDate: number }[])
    .map(({ startDate, endDate }) => [startDate, endDate].map(time => new Date(time * 1000).toISOString()))
    .map(([start, end]) => `${start!.slice(8, 10)} ${start!.slice(11, 16)}-${end!.slice(11, 16)}`)

async function expectConfirmation(page: Page) {
  await page.getByText('Your desk booking has been confirmed').first().waitFor()
  await page.waitForURL('**/app/home')
}

// From the 16th to the 21st, the 17th and 18th are a weekend, Bo has the 19th and Ada herself the
// 20th, which leaves two days.
test('books a range of days without the weekend and the days that are taken', async () => {
  const page = await open(FREE_DESK, {
    viewport: PHONE,
    prepare() {
      building.control.book('bo', 'd-hq-3-241', '2026-01-19T07:00Z', '2026-01-19T17:00Z')
      building.control.book('ada', 'd-hq-3-241', '2026-01-20T07:00Z', '2026-01-20T17:00Z')
    },
  })
  await button(page, 'Complete booking').click()
  await page.getByText('At least one date must be selected.').waitFor()
  expect(await dateField(page).evaluate(field => field === document.activeElement)).toBe(true)
  await pickDays(page, [16, 21], { asRange: true })
  expect(await day(page, 19).isDisabled()).toBe(true)
  expect(await axeViolations(page)).toEqual([])
  await button(page, 'Complete booking').click()
  await expectConfirmation(page)
  expect(reserved()).toEqual(['16 07:00-17:00', '21 07:00-17:00'])

  await page.goto(new URL('/app/desk-bookings', page.url()).href)
  await page.getByText('Jan 21st, 2026').waitFor()
  expect(await axeViolations(page)).toEqual([])
})

// This desk is eight hours behind UTC: 9:00 AM to 3:00 PM is 17:00 to 23:00 UTC. Bo's 18:00 to
// 20:00 cuts the 20th in two, while the 19th and 21st stay whole. In the browser's own zone,
// Tokyo, 9:00 AM would be 00:00 UTC, so using that zone would fail the last assertion.
test("splits an hourly booking around somebody else's, in the desk's time zone", async () => {
  const page = await open('/app/desks/fbay2/d-bay-2-1', {
    timezoneId: 'Asia/Tokyo',
    prepare: () => building.control.book('bo', 'd-bay-2-1', '2026-01-20T18:00Z', '2026-01-20T20:00Z'),
  })
  await pickDays(page, [19, 21], { asRange: true })
  await page.getByLabel('Start time').selectOption({ label: '9:00 AM' })
  await page.getByLabel('End time').selectOption({ label: '3:00 PM' })
  await page.getByText('Your booking will be split into multiple bookings.').waitFor()
  await button(page, 'Complete booking').click()
  await expectConfirmation(page)
  expect(reserved()).toEqual(['19 17:00-23:00', '20 17:00-18:00', '20 20:00-23:00', '21 17:00-23:00'])
})

test('names a chosen day that somebody else books meanwhile, and books the other days', async () => {
  const page = await open(FREE_DESK, { viewport: PHONE })
  await pickDays(page, [16, 20])
  building.control.book('bo', 'd-hq-3-241', '2026-01-16T07:00Z', '2026-01-16T17:00Z')
  await page.getByText('Booked by others, so not included: January 16, 2026').waitFor()
  expect(await dateField(page).innerText()).toBe('January 16, 2026, January 20, 2026')
  expect(await axeViolations(page)).toEqual([])
  await button(page, 'Complete booking').click()
  await expectConfirmation(page)
  expect(reserved()).toEqual(['20 07:00-17:00'])
})

test('books no other hours when somebody else books the picked ones first', async () => {
  const page = await open('/app/desks/fbay2/d-bay-2-1')
  await pickDays(page, [20])
  const start = page.getByLabel('Start time')
  await start.selectOption({ label: '2:00 PM' })
  await page.getByLabel('End time').selectOption({ label: '4:00 PM' })
  // 2:00 to 4:00 PM at this desk, exactly the hours just picked. The form has to blank the start
  // instead of moving to other free hours by itself.
  building.control.book('bo', 'd-bay-2-1', '2026-01-20T22:00Z', '2026-01-21T00:00Z')
  await expect.poll(() => start.evaluate((field: HTMLSelectElement) => field.selectedOptions[0]!.text)).toBe('')
  await button(page, 'Complete booking').click()
  await page.getByText('This field is required').waitFor()

  // This is 20:00 to 22:00 UTC. It ends as Bo's booking begins, and touching intervals do not
  // conflict.
  await start.selectOption({ label: '12:00 PM' })
  await page.getByLabel('End time').selectOption({ label: '2:00 PM' })
  await button(page, 'Complete booking').click()
  await expectConfirmation(page)
  expect(reserved()).toEqual(['20 20:00-22:00'])
})

test('replaces a conflicting booking after one prompt, even if the server’s update is delayed', async () => {
  const page = await open(`${FREE_DESK}/book?defaultDate=${Date.parse('2026-01-15T10:00Z')}`)
  await button(page, 'Complete booking').click()
  await button(page, 'No, keep the bookings').click()
  expect([...sent('cancel'), ...sent('reserve')]).toEqual([])

  // With the updates delayed, the page may still list the cancelled booking when it goes on to
  // reserve. A second prompt would stay unanswered here and keep the confirmation from appearing.
  building.control.pushDelay(3000)
  await button(page, 'Complete booking').click()
  await page.getByRole('dialog').getByText('January 15, 2026').waitFor()
  await button(page, 'Yes, book this desk instead').click()
  await expectConfirmation(page)
  // The reservation ID selects the booking to drop, while `deskId` is the desk now being booked,
  // not Ada's 247.
  expect(sent('cancel')).toMatchObject([{ deskId: 'd-hq-3-241', multipleReservationIds: ['r-ada-2'] }])
  expect(reserved()).toEqual(['15 07:00-17:00'])
})

test('keeps a booking that was moved out of the way on another device while the conflict prompt was open', async () => {
  const page = await open('/app/desks/fbay2/d-bay-2-1')
  const id = building.control.book('ada', 'd-bay-2-3', '2026-01-20T22:00Z', '2026-01-21T00:00Z')
  await pickDays(page, [20])
  await page.getByLabel('Start time').selectOption({ label: '2:00 PM' })
  await button(page, 'Complete booking').click()
  await button(page, 'Yes, book this desk instead').waitFor()

  // Not opened with `open`, which would reset the building and empty `messages`. Frames of this
  // page are not recorded, so the assertions below concern the first page alone.
  const otherDevice = await building.visit(`/app/desks/fbay2/d-bay-2-3/book?bookingId=${id}`, {
    as: 'ada',
    before: page => page.clock.install({ time: NOW }),
  })
  await otherDevice.getByLabel('Start time').selectOption({ label: '9:00 AM' })
  await otherDevice.getByLabel('End time').selectOption({ label: '11:00 AM' })
  await button(otherDevice, 'Confirm').click()
  await otherDevice.waitForURL('**/app/home')
  // The other booking now runs from 9:00 to 11:00 AM and no longer overlaps 2:00 PM, so the answer
  // to the old prompt has to be checked against the current bookings before anything is cancelled.
  await button(page, 'Yes, book this desk instead').click()
  await expectConfirmation(page)
  expect(sent('cancel')).toEqual([])
  expect(reserved()).toEqual(['20 22:00-23:00'])
})

test('after a cancellation without a response, the next attempt fetches the bookings again', async () => {
  const page = await open(`${FREE_DESK}/book?defaultDate=${Date.parse('2026-01-15T10:00Z')}`)
  await button(page, 'Complete booking').click()
  await button(page, 'Yes, book this desk instead').waitFor()
  building.control.silence(true)
  await button(page, 'Yes, book this desk instead').click()
  await expect.poll(() => sent('cancel').length).toBe(1)
  const message = page.getByText('We don’t know whether this was done.')
  // Moves the page's clock on by two seconds per poll, so that the form's waiting time runs out
  // without the test having to sit through it.
  async function isReported() {
    await page.clock.runFor(2000)
    return (await message.count()) > 0
  }
  await expect.poll(isReported, { timeout: 20_000 }).toBe(true)
  expect(await page.getByRole('dialog').count()).toBe(0)

  building.control.silence(false)
  // No prompt is answered this time, and the number of cancellations stays at one, so the form has
  // to know that the old booking is gone. With its earlier list it would ask again.
  await button(page, 'Complete booking').click()
  await expectConfirmation(page)
  expect(sent('cancel')).toHaveLength(1)
})

test('restores a replaced booking when the new one is refused, and names it as gone when that fails too', async () => {
  const page = await open(`${FREE_DESK}/book?defaultDate=${Date.parse('2026-01-16T10:00Z')}`, {
    prepare: () => building.control.book('ada', 'd-hq-3-242', '2026-01-16T07:00Z', '2026-01-16T17:00Z'),
  })
  // The count decides the fate of the old booking: with 1 the new reservation fails and the one
  // that restores desk 242 gets through, with 2 both fail.
  const refuse = (times: number) =>
    building.control.stream({ dataType: 'desk', actionStr: 'reserve', times, fail: { errorMessage: 'Taken' } })
  async function replace() {
    await button(page, 'Complete booking').click()
    await button(page, 'Yes, book this desk instead').click()
  }
  refuse(1)
  await replace()
  await page.locator('#deskReservationFailed').waitFor()
  expect(sent('reserve').map(({ desk_id }) => desk_id)).toEqual(['d-hq-3-241', 'd-hq-3-242'])
  expect(reserved()).toEqual(['16 07:00-17:00', '16 07:00-17:00'])
  expect(await page.getByText('Your desk booking has been confirmed').count()).toBe(0)

  refuse(2)
  await replace()
  await page.getByText('Cancelled and not restored: 3.242 (Jan 16)').first().waitFor()
})

// Changing the booking of the 15th and adding the 20th and 16th are separate requests, `update`
// and `reserve`. The days may be reserved only after the update has been accepted, and then go out
// in the order of the clicks.
test('books no further days when a change is refused, and keeps the form', async () => {
  const page = await open('/app/desks/fhq3/d-hq-3-247/book?bookingId=r-ada-2')
  await pickDays(page, [20, 16])
  // Read as HTML, a desk name in angle brackets would vanish as an unknown element, so this also
  // checks that the name is displayed as text.
  const fail = { errorMessage: 'Desk Booking is not completed!', errorParams: { desk: '<D12>' } }
  building.control.stream({ dataType: 'desk', actionStr: 'update', fail })
  await button(page, 'Confirm').click()
  await page.getByText('Conflicts with booking at: <D12>').first().waitFor()
  expect(reserved()).toEqual([])

  await button(page, 'Confirm').click()
  await page.waitForURL('**/app/home')
  expect(sent('update')[1]).toMatchObject({
    reservationId: 'r-ada-2',
    startDate: Date.parse('2026-01-15T07:00Z') / 1000,
  })
  expect(reserved()).toEqual(['20 07:00-17:00', '16 07:00-17:00'])
})

test('reports a refused added day at once, and restores only the booking that it replaced', async () => {
  const page = await open('/app/desks/fhq3/d-hq-3-247/book?bookingId=r-ada-2', {
    prepare() {
      // 242 clashes with the added day, the 16th, and 243 with the edited booking's own day, the
      // 15th. After the refusal of the 16th, 242 has to be reserved again, but not 243.
      building.control.book('ada', 'd-hq-3-242', '2026-01-16T07:00Z', '2026-01-16T17:00Z')
      building.control.book('ada', 'd-hq-3-243', '2026-01-15T07:00Z', '2026-01-15T17:00Z')
    },
  })
  await pickDays(page, [16])
  building.control.stream({ dataType: 'desk', actionStr: 'reserve', fail: { errorMessage: 'Taken' } })
  await button(page, 'Confirm').click()
  await button(page, 'Yes, book this desk instead').click()
  await page.locator('.toast').waitFor()
  expect(await page.locator('.toast').getAttribute('id')).toBe('deskReservationFailed')
  expect(sent('reserve').map(({ desk_id }) => desk_id)).toEqual(['d-hq-3-247', 'd-hq-3-242'])
})

test('books for a coworker without a conflict prompt, and cancels under their name', async () => {
  // Ada has a desk of her own today, so booking for herself would bring up the conflict prompt.
  const page = await open(`${FREE_DESK}/book?defaultDate=${Date.parse(NOW)}`)
  await page.getByLabel('No, booking for someone else.').check()
  expect(await button(page, 'Complete booking').isDisabled()).toBe(true)
  await page.getByRole('combobox', { name: 'Add Coworker' }).fill('cleo')
  await page.getByRole('option', { name: 'Cleo Dale' }).click()
  await button(page, 'Complete booking').click()
  await expectConfirmation(page)

  await page.goto(new URL('/app/desk-bookings', page.url()).href)
  await page.getByRole('tab', { name: 'Booked For' }).click()
  await page
    .getByRole('listitem')
    .filter({ hasText: 'Cleo Dale' })
    .getByRole('button', { name: 'Edit Booking' })
    .click()
  await button(page, 'Cancel booking').click()
  await page.waitForURL('**/app/home')
  expect(sent('cancel')).toMatchObject([{ organizedFor: 'u-cleo' }])
})

test('a double click books once, and is confirmed even if the response never arrives', async () => {
  const page = await open(FREE_DESK)
  await pickDays(page, [16])
  // A reply after ten minutes is as good as none, so the confirmation has to come from another
  // sign that the booking exists.
  building.control.stream({ dataType: 'desk', actionStr: 'reserve', delay: 10 * MINUTE })
  await button(page, 'Complete booking').dblclick()
  await expectConfirmation(page)
  expect(reserved()).toEqual(['16 07:00-17:00'])
})

test('confirms a slow booking without navigating if the user has left for another page', async () => {
  const page = await open(FREE_DESK)
  await pickDays(page, [16])
  building.control.silence(true)
  await button(page, 'Complete booking').click()
  await page.getByRole('tab', { name: 'Temperature' }).click()
  await page.waitForURL('**/app/temperature')
  building.control.silence(false)
  // The lost connection makes the page connect again and learn what became of the booking. Sending
  // it a second time would show up in `reserved`.
  building.control.dropSockets()
  await page.getByText('Your desk booking has been confirmed').first().waitFor()
  expect(page.url()).toContain('/app/temperature')
  expect(reserved()).toEqual(['16 07:00-17:00'])
})

test('books nothing in the past when the form stays open overnight', async () => {
  // 17:50 in Berlin, ten minutes before closing. Twenty minutes later it is 18:10, and fifteen
  // hours after that 9:10 on the 15th: bookable hours again, but the chosen day is over.
  const page = await open(FREE_DESK, { now: '2026-01-14T16:50:00Z' })
  await pickDays(page, [14])
  await page.clock.fastForward(20 * MINUTE)
  await page.getByText('It is currently past the bookable hours').waitFor()
  await page.clock.fastForward(15 * 60 * MINUTE)
  await button(page, 'Complete booking').click()
  await page.getByText('At least one date must be selected.').waitFor()
  expect(reserved()).toEqual([])
})

test('says that an unknown booking was not found, and shows the load error for an unknown desk', async () => {
  const page = await open(`${FREE_DESK}/book?bookingId=gone`)
  await page.getByText('The booking was not found or has expired.').waitFor()
  await page.goto(new URL('/app/desks/fhq3/nowhere', page.url()).href)
  await button(page, 'Try Again').waitFor()
})

test('checks in from the reminder and leads to the booking', async () => {
  const page = await open('/app/home', { prepare: () => building.control.checkIn('r-ada-1', { isModalShown: false }) })
  // `\s` also matches the narrow no-break space that newer time formats put before AM.
  await page
    .getByRole('dialog')
    .getByText(/247 on Floor 3 at 9:00\sAM today/)
    .waitFor()
  expect(await axeViolations(page)).toEqual([])
  await answerPrompt(page, 'Check-In')
  await page.getByRole('dialog').getByText('Floor 3, Birch House.').waitFor()
  await button(page, 'View booking details').click()
  await page.getByText('You have checked-in successfully.').waitFor()
  expect(page.url()).toContain('/app/desks/fhq3/d-hq-3-247/booking/r-ada-1')
  expect(await axeViolations(page)).toEqual([])
})

test('sends one check-in when the reminder and a list row are both pressed, and another after a failure', async () => {
  const page = await open('/app/desk-bookings', { as: 'bo' })
  const rowButton = page.getByRole('listitem').getByRole('button', { name: 'Check-In' }).first()
  const checkIns = () => messages.filter(({ actionStr }) => actionStr === 'confirm')
  // The delay keeps the first check-in pending while the row is pressed, and the failure then has
  // to release the button for another try.
  building.control.stream({ dataType: 'check_ins', actionStr: 'confirm', fail: {}, delay: 3000 })
  await answerPrompt(page, 'Check-In')
  // `dispatchEvent` skips the check that `click` makes for a covering element, so the press
  // arrives even behind a dialog.
  await rowButton.dispatchEvent('click')
  await page.getByText('Oops! Something went wrong').first().waitFor()
  expect(checkIns()).toHaveLength(1)

  await rowButton.click()
  await page.getByText('Desk Check-in Successful').waitFor()
  expect(checkIns()).toHaveLength(2)
})

test('cancels a booking from the reminder', async () => {
  const page = await open('/app/home', { as: 'bo' })
  await answerPrompt(page, 'Cancel Reservation')
  await page.getByRole('dialog').getByText('You have canceled your desk booking for').waitFor()
  expect(sent('cancel')).toEqual([{ deskId: 'd-hq-5-247', multipleReservationIds: ['r-bo-1'] }])
})

test('Escape puts off the reminder, like its close button', async () => {
  const page = await open('/app/home', { as: 'bo' })
  await page.getByText('Reservation Reminder').waitFor()
  await waitForPrompt(page)
  await page.keyboard.press('Escape')
  await expect.poll(() => messages.filter(({ actionStr }) => actionStr === 'no_action').length).toBe(1)
  expect(await page.getByText('Reservation Reminder').count()).toBe(0)
})

test('tells the user when a missed check-in has released their desk', async () => {
  const page = await open('/app/desk-bookings', { as: 'bo' })
  await page.getByText('Reservation Reminder').waitFor()
  // From 9:10 to 9:40 in Berlin without a check-in, which costs Bo the desk.
  building.control.advance(30 * MINUTE)
  await page.getByText('because you did not confirm the booking').waitFor()
  await answerPrompt(page, 'OK')
  await page.getByText('You currently have no upcoming desk bookings in Auralo.').waitFor()
  expect(await page.getByRole('dialog').count()).toBe(0)
  await page.getByRole('main').getByRole('link', { name: 'Book a desk' }).waitFor()
})

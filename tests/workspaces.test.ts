/*
 * Tests reserving a workspace for a day, for oneself or a visitor, and the home cards that show
 * bookings. The central rule is that a user holds one place a day, so choosing another zone is a
 * move: the old place is cancelled, the new one reserved, and the old one restored if that fails.
 * The tests break single steps of this by reply rules and check through `heldZones` what is left.
 * Server and browser share the fixed time `NOW`, and the tests move the browser's clock to trigger
 * timeouts and the change of day.
 */
import type { BrowserContextOptions, Page } from 'playwright'
import { beforeEach, expect, test } from 'vitest'
import { axeViolations, button, PHONE, useBuilding } from './visit'

const building = useBuilding()

/** A Wednesday, 9:10 in Berlin and 0:10 in San Francisco. */
const NOW = '2026-01-14T08:10:00Z'
const PAGE = '/app/workspace-reservation'

// Gives the server the same time that `open` gives to the browser, as both have to agree on what
// today is.
beforeEach(() => building.control.reset({ now: NOW }))

/**
 * Installs a full fake clock, not just a fixed date, because some tests fast-forward the page's
 * timers. `options` come last and can replace the phone's viewport.
 */
const open = (address: string, as: string, options: BrowserContextOptions = {}) =>
  building.visit(address, { as, viewport: PHONE, before: page => page.clock.install({ time: NOW }), ...options })

/**
 * The month is fixed, so this works while the calendar shows January 2026.
 */
const day = (page: Page, date: number) => page.getByRole('grid').getByRole('button', { name: `January ${date}, 2026` })
const reserveIn = (page: Page, zone: string) => page.getByRole('listitem').filter({ hasText: zone }).getByRole('button')
/**
 * Reads the headings as they are, without waiting. Callers poll it, or first wait for a sign that
 * the change is complete.
 */
const heldZones = (page: Page) => page.getByRole('heading', { level: 4 }).allInnerTexts()

async function reserveForMe(page: Page, zone: string) {
  await reserveIn(page, zone).click()
  await button(page, 'Reserve for me').click()
}

test('reserving another zone moves the reservation, unless the old one cannot be cancelled', async () => {
  const page = await open(PAGE, 'ada')
  await day(page, 15).click()
  await reserveForMe(page, 'Bay A')
  await page.getByText("You've reserved a workspace in Birch House for January 15, 2026").waitFor()
  expect(await reserveIn(page, 'Bay B').isDisabled()).toBe(true)

  await reserveForMe(page, 'Roof')
  // The exact list also shows that "Bay A" was given up and not kept beside the new place.
  await expect.poll(() => heldZones(page)).toEqual(['Roof'])
  expect(await axeViolations(page)).toEqual([])

  // If the old place can't be cancelled, the new one must not be reserved, or the user would hold
  // two.
  building.control.reply({ path: '/bookable_zones/cancel/', status: 500 })
  await reserveForMe(page, 'Bay A')
  await page.locator('#bookableSpotCancellationFailed').waitFor()
  // The button is enabled again when the move is over, so the list read next is final.
  await expect.poll(() => reserveIn(page, 'Bay A').isEnabled()).toBe(true)
  expect(await heldZones(page)).toEqual(['Roof'])
})

test('a move replaces the latest reservation, or keeps it if the server refuses the new one', async () => {
  const page = await open(PAGE, 'ada')
  const otherDevice = await open(PAGE, 'ada')
  // Both pages choose the day before either reserves, so `page` doesn't yet know of the
  // reservation that `otherDevice` makes.
  for (const device of [page, otherDevice]) await day(device, 15).click()
  await reserveForMe(otherDevice, 'Bay A')
  await expect.poll(() => heldZones(otherDevice)).toEqual(['Bay A'])

  // Refuses "Roof" once; the request that restores "Bay A" comes after it and succeeds.
  building.control.reply({ path: '/bookable_zones/reserve/*', status: 409 })
  await reserveForMe(page, 'Roof')
  await page.locator('#bookableSpotFailure').waitFor()
  await expect.poll(() => heldZones(page)).toEqual(['Bay A'])

  await reserveForMe(otherDevice, 'Roof')
  await expect.poll(() => heldZones(otherDevice)).toEqual(['Roof'])
  // Two refusals hit both the new place and the attempt to restore the old one, so the user has to
  // be told what was lost.
  building.control.reply({ path: '/bookable_zones/reserve/*', status: 409, times: 2 })
  await reserveForMe(otherDevice, 'Bay A')
  await otherDevice.getByText('Cancelled and not restored: Roof (January 15, 2026)').first().waitFor()
})

test('a move leaves one place if the server makes the reservation but responds with an error', async () => {
  const page = await open(PAGE, 'ada')
  await day(page, 15).click()
  await reserveForMe(page, 'Bay A')
  await expect.poll(() => heldZones(page)).toEqual(['Bay A'])
  await page.route('**/bookable_zones/reserve/**', async route => {
    // The server does make the reservation, and just the response is replaced by an error.
    // Restoring "Bay A" on the strength of that error would leave two places.
    await route.fetch()
    await route.fulfill({ status: 500, body: '{}' })
  })
  await reserveForMe(page, 'Roof')
  await expect.poll(() => heldZones(page)).toEqual(['Roof'])
})

test('reserves nothing while the list of reservations fails to reload', async () => {
  building.control.user('ada', { enable_tracking: true, tracking_id: 'birch-demo' })
  const page = await open(PAGE, 'ada')
  await day(page, 15).click()
  // Set after the page has loaded its list, so it hits the reload that precedes a reservation.
  building.control.reply({ path: '/bookable_zones/list/*', status: 500 })
  await reserveForMe(page, 'Bay A')
  await page.locator('#bookableSpotFailure').waitFor()
  // Moves the page's timers on by five seconds, so that the event is sent.
  await page.clock.fastForward('00:05')
  await expect.poll(() => building.received('/analytics/track')).toContain('Zone Booking Error')
  await expect.poll(() => reserveIn(page, 'Bay A').isEnabled()).toBe(true)
  expect(await heldZones(page)).toEqual([])
})

// The columns are the number of failed list loads after the lost response, the zones held before,
// and the toast with its message. Two failures keep the page from finding out what happened.
test.each([
  ['the list shows that it was done', 0, [], '#bookableSpotSuccess', 'Your booking has been confirmed!'],
  ['the list fails too', 2, [], '#bookableSpotFailure-unknown', 'We don’t know whether this was done.'],
  ['the replaced place is not reserved again', 2, ['Roof'], '#bookableSpotFailure-lost', 'not restored: Roof'],
])('after a lost response, %s', async (_, failures, held, toast, message) => {
  const page = await open(PAGE, 'ada')
  await day(page, 15).click()
  for (const zone of held) await reserveForMe(page, zone)
  await expect.poll(() => heldZones(page)).toEqual(held)
  // The delay is far longer than the page waits: after a jump of 31 seconds on its clock, it has
  // given up while the server still holds the response.
  building.control.reply({ path: '/bookable_zones/reserve/*', delay: 60_000 })
  await reserveForMe(page, 'Bay A')
  // Waits until the server has the request. With "Roof" held, this is the second reservation, so
  // the count is 1 + 1 = 2.
  await expect.poll(() => building.control.requests('/bookable_zones/reserve/*')).toHaveLength(held.length + 1)
  // Set this late because the list is also loaded before a reservation, which would use up a
  // failure too early.
  if (failures) building.control.reply({ path: '/bookable_zones/list/*', status: 500, times: failures })
  await page.clock.fastForward('00:31')
  await page.locator(toast).getByText(message).waitFor()
})

test('a visitor is added and removed by keyboard, and does not count as the user', async () => {
  const page = await open(PAGE, 'ada')
  await reserveIn(page, 'Roof').press('Enter')
  await button(page, 'Reserve for someone else').press('Enter')
  await page.getByLabel('First Name').fill('Ann')
  await page.getByLabel('Email').fill('ann@')
  await page.keyboard.press('Enter')
  await page.getByText('Invalid email address.').waitFor()
  expect(await axeViolations(page)).toEqual([])
  // The first invalid field has the focus.
  await page.keyboard.type('Lee')
  // Replaces the whole invalid address, while "Lee" went to the last name, which was empty.
  await page.getByLabel('Email').fill('ann@x.io')
  await page.keyboard.press('Enter')

  await page.getByText('Ann Lee').waitFor()
  expect(await page.getByText('Available Workspaces for January 14, 2026').count()).toBe(1)
  await button(page, /^Remove /).press('Enter')
  await page.getByText('Ann Lee (ann@x.io)').waitFor()
  await button(page, 'Yes, cancel this reservation').press('Enter')
  // The button that had the focus disappears with the reservation, so the focus has to move on; a
  // keyboard user would otherwise lose their place.
  await expect.poll(() => page.locator(':focus').innerText()).toMatch(/^Available Workspaces/)
  expect(await heldZones(page)).toEqual([])
})

test('a page left open overnight switches to the new day', async () => {
  const page = await open(PAGE, 'ada')
  await page.getByText('Available Workspaces for January 14, 2026').waitFor()
  // Setting the time fires no timers. The minute of fast-forward after it lets the page notice the
  // new date.
  await page.clock.setSystemTime('2026-01-15T07:00:00Z')
  await page.clock.fastForward('01:00')
  await page.getByText('Available Workspaces for January 15, 2026').waitFor()
})

test('without visitors, a double click reserves once, and the home card shows the building’s today', async () => {
  building.control.reply({ path: '/bookable_zones/list/*', status: 500 })
  // In Honolulu, `NOW` is 22:10 on January 13, while in San Francisco it is already January 14.
  // The card has to go by the building.
  const page = await open('/app/home', 'fay', { timezoneId: 'Pacific/Honolulu' })
  const posts: string[] = []
  // Listens from before the double click and records cancellations too, so a hidden second
  // reservation or a move would count.
  page.on('request', request => /zones\/(reserve|cancel)/.test(request.url()) && posts.push(request.url()))
  await page.getByRole('article').filter({ hasText: 'Drop-in Seats' }).getByRole('button').click()
  await page.getByRole('link', { name: 'See Reservation Schedule' }).click()

  await reserveIn(page, 'Bayview Lounge').dblclick()
  await expect.poll(() => heldZones(page)).toEqual(['Bayview Lounge'])
  expect(await reserveIn(page, 'Bayview Lounge').isDisabled()).toBe(true)
  // The list alone would not reveal a repeated request for the same place.
  expect(posts).toHaveLength(1)

  await page.goBack()
  await page.getByText(`You've reserved a workspace in "Bayview Lounge" for today`).waitFor()
  await page.locator('#homePanel').getByText('January 14, 2026').waitFor()
})

test('the home cards list the user’s bookings, and lead to the search when there are none', async () => {
  building.control.checkIn('r-bo-1', { isModalShown: true })
  // Replaces the phone's viewport with a wide one for the desk card.
  const page = await open('/app/home', 'bo', { viewport: { width: 1280, height: 800 } })
  const desks = page.getByRole('group', { name: 'Scheduled Desk Bookings' })
  await desks.getByRole('button', { name: 'Check-In' }).waitFor()
  await desks.getByRole('tab', { name: 'Booked For' }).click()
  await desks.getByRole('paragraph').filter({ hasText: '5.248' }).waitFor()
  expect(await axeViolations(page)).toEqual([])

  await page.getByRole('link', { name: 'Book a room' }).click()
  // The focus follows after the page change, so it is polled. The address checked below then shows
  // that the search is already limited to rooms.
  await expect.poll(() => page.locator(':focus').getAttribute('id')).toBe('auralo-search-input')
  expect(page.url()).toMatch(/\/app\/home\?.*filter=rooms/)
})

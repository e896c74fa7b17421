/*
 * Tests the home page's search, location, booking and meetings cards at a fixed moment. Data
 * reaches them by ordinary requests and by a live connection, and the tests delay, fail or close
 * these through the control object or Playwright's routes. What the app sends is checked as well,
 * from the recorded requests and the frames of the socket.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { answerPrompt, axeViolations, PHONE, useBuilding } from './visit'

const building = useBuilding()

/** A Monday, during the "Morning round" meeting. */
const NOW = '2026-12-21T08:20:00Z'

/**
 * Gives the building and the browser the same time, 08:20 UTC or 09:20 in Berlin. The clock is
 * installed before the caller's own preparation runs, and `before` comes after the spread options
 * so that a caller's version cannot replace this one.
 */
function openHome(options: Parameters<typeof building.visit>[1] = {}) {
  building.control.setTime(NOW)
  const before = async (page: Page) => {
    await page.clock.install({ time: NOW })
    await options.before?.(page)
  }
  return building.visit('/', { as: 'ada', timezoneId: 'Europe/Berlin', ...options, before })
}

const region = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
const firstTile = (page: Page, card: string) => region(page, card).getByRole('link', { name: 'Book now' }).first()
const meetingsCard = (page: Page) => page.getByRole('article', { name: 'Meetings Card' })

test('home loads no map library, and sends no search if the floor has bookable places', async () => {
  const scripts: string[] = []
  const page = await openHome({
    viewport: PHONE,
    before: page => {
      page.on('request', request => request.url().endsWith('.js') && scripts.push(request.url()))
      return Promise.resolve()
    },
  })
  const readScript = async (url: string) => (await page.request.get(url)).text()
  // Looks into the text of the scripts rather than at their names. The list is read at the time of
  // the call, so the second call also covers what the map page has loaded.
  const loadedMapLibrary = async () => (await Promise.all(scripts.map(readScript))).join().includes('leaflet-pane')
  await firstTile(page, 'Available Desks').waitFor()
  await meetingsCard(page).getByText('Morning round').waitFor()
  expect(await page.locator('.mini-map__tile').first().getAttribute('style')).toContain('/hq/img/3/inverted/1_0_0.png')
  expect(await loadedMapLibrary()).toBe(false)
  expect(building.control.requests('/v1/search/*')).toEqual([])
  expect(await axeViolations(page)).toEqual([])

  await page.getByRole('link', { name: 'Open the map' }).click()
  await page.locator('.location-marker').waitFor()
  expect(await loadedMapLibrary(), 'the map page does load it').toBe(true)
})

test('shortcuts and tiles open their pages, and Back returns home', async () => {
  const page = await openHome()
  // Locators find their element anew on every use, so the list stays valid although each round
  // leaves the page and returns.
  const links = [
    [region(page, 'Search Card').getByRole('link', { name: 'Floors' }), /home\?q=1&filter=floors/],
    [page.getByRole('link', { name: 'Find Coworkers' }), /home\?q=1&filter=coworkers/],
    [region(page, 'Selected Location Card').getByRole('link', { name: 'Directions' }), /\/directions/],
    [firstTile(page, 'Available Desks'), /\/desks\/fhq3\/.+/],
    [firstTile(page, 'Available Rooms'), /\/rooms\/fhq3\/.+\/book/],
  ] as const
  for (const [link, address] of links) {
    await link.click()
    await page.waitForURL(address)
    await page.goBack()
    await page.waitForURL(/\/home$/)
  }
  // The room's tile has moved the user into the room.
  await region(page, 'Selected Location Card').getByRole('link', { name: 'Book Room' }).waitFor()
  await region(page, 'Selected Location Card').locator('.location-availability').waitFor()
})

test('a shortcut that arrives late does not move the others', async () => {
  building.control.stream({ dataType: 'room', actionStr: 'retrieve', delay: 1000, times: 0 })
  const page = await openHome({ viewport: PHONE })
  const shortcut = (name: string | RegExp) => region(page, 'Selected Location Card').getByRole('link', { name })
  const before = await shortcut('Directions').boundingBox()
  // Shows that the position was measured before the room's data came in; otherwise the comparison
  // below would prove nothing.
  expect(await shortcut(/Book|Desks/).count()).toBe(0)
  await shortcut('See Bookings').waitFor()
  expect(await shortcut('Directions').boundingBox()).toEqual(before)
})

test('without the live connection, shortcuts stop loading after 5 seconds, and close up on the next visit', async () => {
  // The route never connects to the server, so closing the socket leaves the page without live
  // data.
  const before = (page: Page) => page.routeWebSocket(/wsapi/, socket => socket.close())
  const page = await openHome({ viewport: PHONE, before })
  const card = region(page, 'Selected Location Card')
  const directions = card.getByRole('link', { name: 'Directions' })
  const placeholders = card.locator('.loading-placeholder')
  const leftOf = async () => (await directions.boundingBox())!.x
  await placeholders.first().waitFor()
  const left = await leftOf()
  // Runs the page's timers through five seconds without waiting for them.
  await page.clock.runFor(5000)
  await expect.poll(() => placeholders.count()).toBe(0)
  // The placeholders go but their space stays, so the link has not moved. On the second visit the
  // space is closed, and the link lies further left.
  expect(await leftOf()).toBe(left)

  await directions.click()
  await page.waitForURL(/directions/)
  await page.goBack()
  await directions.waitFor()
  expect([await placeholders.count(), (await leftOf()) < left]).toEqual([0, true])
})

test('a card shows an error when its live list fails to load, and loads it on retry', async () => {
  building.control.stream({ dataType: 'room', actionStr: 'retrieve', fail: {} })
  const page = await openHome()
  await region(page, 'Available Rooms').getByRole('button', { name: 'Try Again' }).click()
  await firstTile(page, 'Available Rooms').waitFor()
})

test('the coworkers introduction shows once per account', async () => {
  building.control.reply({ path: '/whoami*', merge: { properties: { saw_coworkers_modal_2019: false } } })
  const page = await openHome()
  await page.getByRole('dialog').getByRole('button', { name: 'Got it!' }).click()
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  expect(building.control.requests('/user_properties*').map(({ body }) => body)).toEqual([
    { saw_coworkers_modal_2019: true },
  ])
})

test('after calendar access is granted the running meeting is marked, until it ends', async () => {
  building.control.checkIn('r-bo-1', { isModalShown: true })
  const page = await openHome({ as: 'bo' })
  await page.getByRole('button', { name: 'Grant access' }).click()
  // The wait has to start before the prompt is answered, or the popup could open unnoticed. It is
  // awaited only afterwards, since awaiting it here would block the click that opens it.
  const popup = page.waitForEvent('popup')
  await answerPrompt(page, 'Approve')
  await (await popup).getByRole('link', { name: 'Allow' }).click()

  const running = meetingsCard(page).locator('[aria-current]')
  expect(await running.getByRole('link', { name: 'Join meeting' }).getAttribute('href')).toContain('/call/birch')
  // Takes the page from 08:20 to 08:30 UTC, when the meeting must no longer count as running.
  await page.clock.fastForward(10 * 60_000)
  await running.waitFor({ state: 'detached' })
})

test('the user can edit their own meeting, and a double tap on Remove cancels it once', async () => {
  // Collects the cancel messages that leave on the socket, so a second one is noticed even if the
  // page shows nothing of it.
  const cancellations: unknown[] = []
  const page = await openHome({
    viewport: PHONE,
    before: page => {
      page.on('websocket', socket =>
        socket.on('framesent', ({ payload }) => payload.includes('"cancel"') && cancellations.push(payload)),
      )
      return Promise.resolve()
    },
  })
  async function inAllMeetings(name: RegExp) {
    // On the second call the page has just come back from the edit form, and home has to be loaded
    // first.
    await firstTile(page, 'Available Desks').waitFor()
    await page.getByRole('button', { name: 'View all meetings' }).click()
    const dialog = page.getByRole('dialog')
    await dialog.waitFor()
    const button = dialog.getByRole('button', { name }).first()
    await button.waitFor()
    return button
  }
  const edit = await inAllMeetings(/^Edit ./)
  expect(await axeViolations(page)).toEqual([])
  await edit.click()
  await page.waitForURL(/\/booking\/.+\/edit/)
  await page.goBack()

  const remove = await inAllMeetings(/^Remove ./)
  // Both clicks happen in one go inside the page, so the app cannot render a disabled button
  // between them. Two clicks by Playwright would leave it time for that.
  await remove.evaluate((button: HTMLElement) => [button.click(), button.click()])
  await page.getByText(/has been cancelled/).waitFor()
  expect(cancellations).toHaveLength(1)
})

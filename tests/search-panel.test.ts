import type { Page } from 'playwright'
import { beforeEach, expect, test } from 'vitest'
import { axeViolations, button, DESKTOP, logOut, PHONE, useBuilding } from './visit'

/** A Monday, 10:10 in the building. */
const NOW = '2026-12-21T09:10:00Z'
const building = useBuilding({ now: NOW })
// Bo's check-in reminder would cover the page.
beforeEach(() => building.control.checkIn('r-bo-1', { isModalShown: true }))

const visit = (address: string, as: string, viewport = DESKTOP) =>
  building.visit(address, {
    as,
    viewport,
    timezoneId: 'America/New_York',
    before: page => page.clock.install({ time: NOW }),
  })

const input = (page: Page) => page.locator('#auralo-search-input')
const panel = (page: Page) => page.locator('#auralo-search-results')
const hit = (page: Page, name: string) =>
  page.locator('.search-hit').filter({ has: page.getByText(name, { exact: true }) })
const names = (page: Page) => page.locator('.search-hit__name:visible').allTextContents()
const address = (page: Page) => page.url().replace(/^.*\/app/, '')
const SLOW = { timeout: 15_000 }

async function chooseDay(page: Page, day: string) {
  await button(page, /^Dates? /).click()
  await button(page, new RegExp(day)).click()
  await button(page, 'Done').click()
}

test.each(['ada', 'bo'])(
  '%s finds a room from home, sees it on the map, and Back returns to a closed panel',
  async as => {
    const page = await visit('/app/home', as, PHONE)
    await page.getByRole('link', { name: 'Search', exact: true }).click()
    await page.getByRole('heading', { name: /^Locations on Floor/ }).waitFor()
    expect(await axeViolations(page)).toEqual([])

    await page.keyboard.type('oak')
    await hit(page, 'Oak 5').getByRole('button', { name: 'Book' }).waitFor()
    expect(address(page)).toBe('/home?q=1&term=oak')
    expect(await axeViolations(page)).toEqual([])

    await button(page, 'Oak 5').press('Enter')
    await page.locator('.id-zr-hq-5-1').waitFor()
    expect(address(page)).toBe('/location')
    await page.goBack()
    await expect.poll(() => address(page), SLOW).toBe('/home')
    expect(await input(page).isVisible()).toBe(false)
  },
)

test('a link starts a search; old hits stay while loading, stale ones are ignored, and retry works', async () => {
  const page = await visit('/app/location?q=1&filter=Rooms&term=oak', 'ada')
  await expect.poll(() => names(page), SLOW).toEqual(['Oak 3'])
  expect(building.control.requests('/v1/search/rooms*')).toHaveLength(1)

  const sendStale = building.hold({ path: '/v1/search/rooms*' })
  const staleRequest = page.waitForRequest(/query=elm/)
  await input(page).fill('elm')
  await staleRequest
  await page.getByText('Searching for results...').waitFor()
  expect(await names(page)).toEqual(['Oak 3'])
  await input(page).fill('ash')
  await expect.poll(() => names(page), SLOW).toEqual(['Ash 3'])
  sendStale()
  await (await (await staleRequest).response())?.finished()
  expect(await names(page)).toEqual(['Ash 3'])

  building.control.reply({ path: '/v1/search/rooms*', status: 500 })
  await input(page).fill('fern')
  await page.getByText('Search has encountered an error. Please try again.').waitFor()
  await button(page, /Try again/i).click()
  await expect.poll(() => names(page), SLOW).toEqual(['Fern 3'])

  // The link has no history entry to go back to.
  await button(page, 'Toggle search results').click()
  await expect.poll(() => address(page), SLOW).toBe('/location')
  expect(await input(page).inputValue()).toBe('')
})

test.each([
  [
    'Escape right after a letter',
    `input.value = 'a'; input.dispatchEvent(new InputEvent('input', { bubbles: true }))
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))`,
  ],
  ['a double click beside it', `document.querySelector('header').click(); document.querySelector('header').click()`],
])('%s closes the panel and stays on the page', async (_what, script) => {
  const page = await visit('/app/home', 'ada')
  await page.getByRole('tab', { name: 'Maps' }).click()
  await input(page).click()
  await panel(page).waitFor()
  await page.evaluate(`{ const input = document.querySelector('#auralo-search-input'); ${script} }`)
  await panel(page).waitFor({ state: 'hidden' })
  // Longer than a late change of the URL takes.
  await page.waitForTimeout(500)
  expect([address(page), await input(page).inputValue()]).toEqual(['/location', ''])
})

test('the hosted search filters rooms by capacity and hours, and ignores capacity for desks', async () => {
  const page = await visit('/app/home', 'bo')
  await page.getByRole('tab', { name: 'Rooms' }).click()
  await button(page, /^Filters/).click()
  await page.getByLabel('Capacity').selectOption('3-4')
  await chooseDay(page, 'December 22')
  await page.getByLabel('Start time').selectOption({ label: '2:00 PM' })
  await page.getByLabel('End time').selectOption({ label: '3:00 PM' })
  await page.getByText('Searching for results...').waitFor({ state: 'hidden' })
  await button(page, /^Book /)
    .first()
    .waitFor()
  expect(
    new Set(
      await panel(page)
        .getByText(/^Capacity \d/)
        .allTextContents(),
    ),
  ).toEqual(new Set(['Capacity 4']))
  expect(await axeViolations(page)).toEqual([])

  await page.getByRole('tab', { name: 'Desks' }).click()
  await expect.poll(() => page.locator('.hit-desk').count(), SLOW).toBe(25)
  await page.goBack()
  await panel(page).waitFor({ state: 'hidden' })
  expect(address(page)).toBe('/location')
})

test('a page that the user opens while a chosen room or building loads stays open', async () => {
  const page = await visit('/app/location?q=1&filter=rooms', 'ada')
  let sendChunk = () => {}
  const isSent = new Promise<void>(resolve => (sendChunk = resolve))
  await page.route('**/rooms-book-page-*.js', route => isSent.then(() => route.continue()))
  const loaded = page.waitForResponse('**/rooms-book-page-*.js')
  await hit(page, 'Bay 3').getByRole('button', { name: 'Book' }).click()
  await page.keyboard.press('Escape')
  await expect.poll(() => address(page)).toBe('/location')
  sendChunk()
  await (await loaded).finished()
  await page.waitForTimeout(300)
  expect(address(page)).toBe('/location')
  expect(building.control.requests('/building/hq/zone/*')).toEqual([])

  await page.goto(`${building.url}/app/home?q=1&filter=buildings`)
  const sendBuilding = building.hold({ path: '/location_data/b-works/' })
  await button(page, 'Birch Works').click()
  await page.getByRole('tab', { name: 'Map' }).click()
  sendBuilding()
  await page.getByText('Birch Works').first().waitFor()
  await page.waitForTimeout(300)
  expect(address(page)).toBe('/location')
})

test('choosing a building ends with an error if the server does not respond', async () => {
  const page = await visit('/app/home?q=1&filter=buildings', 'ada')
  building.control.reply({ path: '/building/b-works/', method: 'POST', hang: true })
  await button(page, 'Birch Works').click()
  await expect.poll(() => building.control.requests('/building/b-works/').length).toBe(1)
  await page.clock.runFor(25_000)
  await page.getByText('Something went wrong.').waitFor()
})

test('a tap that also completes the typed text opens the chosen page', async () => {
  const page = await visit('/app/location?q=1&term=bay', 'ada')
  await page.route('**/rooms-book-page-*.js', route => page.waitForTimeout(300).then(() => route.continue()))
  // Birch Works has a room of the same name.
  const room = hit(page, 'Bay 3').filter({ hasText: 'Birch House' })
  const book = await room.getByRole('button', { name: 'Book' }).elementHandle()
  await input(page).evaluate((field: HTMLInputElement, button) => {
    field.value = 'Bay'
    field.dispatchEvent(new Event('input'))
    button?.dispatchEvent(new Event('click', { bubbles: true }))
  }, book)
  await page.getByRole('heading', { name: 'Book Room' }).waitFor()
})

test('"Book" on a desk in another building moves the user there first, and is missing where desks cannot be booked', async () => {
  // The rules of the user's own building, where this desk could no longer be booked, do not apply.
  building.control.building('b-park', { deskAdvanceBookingPeriod: 1 })
  building.control.book('dan', 'd-hq-3-241', '2026-12-20T23:00:00Z', '2026-12-21T23:00:00Z')
  const page = await visit('/app/location', 'ada')
  await button(page, /^Birch Park/).click()
  await button(page, /^Birch House, Floor 3/).waitFor()
  await input(page).fill('3.241')
  const book = hit(page, '3.241').getByRole('button', { name: 'Book' })
  const sendFeatures = building.hold({ path: '/current_features/', times: 0 })
  await book.click()
  await page.getByText('Birch House', { exact: true }).first().waitFor()
  expect(await book.count()).toBe(1)
  sendFeatures()
  await page.getByRole('heading', { name: 'Book Desk' }).waitFor()
  expect(address(page)).toBe('/desks/fhq3/d-hq-3-241')

  building.control.features('b-hq', { desks: { building: false } })
  await page.goto(`${building.url}/app/location?q=1&term=3.241`)
  await hit(page, '3.241').locator('.availability-square').waitFor()
  expect(await book.count()).toBe(0)
})

test('after closing, "Book" is missing for a desk in another building, but not for one in the user’s own', async () => {
  const evening = '2026-12-21T19:10:00Z'
  building.control.setTime(evening)
  const before = (page: Page) => page.clock.install({ time: evening })
  const page = await building.visit('/app/location?q=1&term=1.001', { as: 'ada', before })
  await expect.poll(() => hit(page, '1.001').locator('.availability-square').count(), SLOW).toBe(2)
  await expect.poll(() => button(page, /^Book /).count()).toBe(1)
})

test('the list of the tab "Rooms" stays open when a popup opens on the map behind it', async () => {
  const page = await visit('/app/room-bookings', 'ada')
  await button(page, /^Edit this event/).click()
  await page.getByLabel('Meeting name').waitFor()
  await page.getByRole('tab', { name: 'Rooms' }).click()
  await page.locator('.map-popup').waitFor()
  await page.waitForTimeout(300)
  expect(address(page)).toBe('/location?q=1&filter=rooms')
})

test('"Book" hands the chosen hours to the form, also for a second room', async () => {
  const page = await visit('/app/location?q=1&filter=rooms', 'ada')
  for (const [room, start, end] of [
    ['Box 3', '2:00 PM', '3:00 PM'],
    ['Fern 3', '4:00 PM', '4:30 PM'],
  ] as const) {
    await input(page).click()
    await button(page, /^Filters/).click()
    await panel(page)
      .getByRole('button', { name: /^Dates/ })
      .click()
    await page
      .getByRole('dialog')
      .getByRole('button', { name: /December 22/ })
      .click()
    await button(page, 'Done').click()
    await panel(page).getByLabel('Start time').selectOption({ label: start })
    await panel(page).getByLabel('End time').selectOption({ label: end })
    await hit(page, room).getByRole('button', { name: 'Book' }).click()

    await page.locator('main').getByRole('heading', { name: room }).waitFor()
    const chosenTimes = async () =>
      (await page.locator('main select :checked').allInnerTexts()).map(text => text.trim().replace(/\s/g, ' '))
    await expect.poll(chosenTimes, SLOW).toEqual([start, end])
    await page
      .locator('main')
      .getByText(/Dec(ember)? 22/)
      .first()
      .waitFor()
  }
})

test('lists free desks first for another day, and updates a desk when another user books it', async () => {
  const page = await visit('/app/location?q=1&filter=desks', 'ada')
  await button(page, /^Filters/).click()
  await chooseDay(page, 'December 23')
  await page.getByLabel('Floor', { exact: true }).selectOption('All')
  await input(page).fill('5.00')
  await hit(page, '5.002').getByText('Available').waitFor()
  // Desks can be booked around the clock here, so a shorter booking would read "Partial availability".
  building.control.book('dan', 'd-hq-5-2', '2026-12-22T23:00:00Z', '2026-12-23T23:00:00Z')
  await hit(page, '5.002').getByText('In use').waitFor()

  await input(page).fill('')
  await expect.poll(async () => (await names(page)).length, SLOW).toBe(25)
  const statuses = () => page.locator('.availability-square').allInnerTexts()
  await expect
    .poll(async () => (await statuses()).filter(text => /available|partial/i.test(text)).length, SLOW)
    .toBe(25)
})

test('after closing, a desk can be booked for tomorrow from the list, and from the popup that a hit opens', async () => {
  const evening = '2026-12-21T20:10:00Z'
  building.control.setTime(evening)
  building.control.place('ada', 'za-works-2-2')
  building.control.book('dan', 'd-works-2-2', '2026-12-22T07:00:00Z', '2026-12-22T19:00:00Z')
  const page = await building.visit('/app/location?q=1&filter=desks&term=2.00', {
    as: 'ada',
    timezoneId: 'Pacific/Auckland',
    before: page => page.clock.install({ time: evening }),
  })
  await hit(page, '2.001').waitFor()
  expect(await button(page, /^Book /).count()).toBe(0)
  await button(page, /^Filters/).click()
  await chooseDay(page, 'December 22')
  await hit(page, '2.001').getByRole('button', { name: 'Book' }).waitFor()
  expect(await hit(page, '2.002').getByRole('button', { name: 'Book' }).count()).toBe(0)

  await button(page, '2.001').click()
  await page.getByRole('link', { name: 'Desk Booking' }).click()
  await page.getByText('December 22, 2026').waitFor()
})

test.each([300, 2500])('rooms do not change places when their availability arrives after %i ms', async delay => {
  building.control.stream({ dataType: 'room', actionStr: 'retrieve', delay, times: 0 })
  const page = await visit('/app/location?q=1&filter=rooms', 'ada')
  await page.locator('.search-hit').first().waitFor()
  const order = await names(page)
  await button(page, /^Book /)
    .first()
    .waitFor()
  expect(await names(page)).toEqual(order)
  await page.getByRole('status').getByText(`${order.length} results`).waitFor({ state: 'attached' })
})

test('after another floor is chosen, the rooms of the previous floor are gone at once', async () => {
  const page = await visit('/app/location?q=1&filter=rooms', 'ada')
  await hit(page, 'Oak 3').waitFor()
  building.control.stream({ dataType: 'room', actionStr: 'retrieve', delay: 2500, times: 0 })
  const respond = building.hold({ path: '/v1/search/rooms*' })
  await button(page, /^Filters/).click()
  await page.getByLabel('Floor', { exact: true }).selectOption('4')
  await page.getByText('Searching for results...').waitFor()
  expect(await names(page)).toEqual([])
  respond()
  await page
    .getByRole('status')
    .getByText(/results$/)
    .waitFor({ state: 'attached' })
  expect(await names(page)).not.toContain('Oak 3')
  await hit(page, 'Oak 4').waitFor()
})

test.each([
  ['its search hit never arrives', () => building.control.reply({ path: '/1/*o-d-*', hang: true })],
  [
    'the data stream is slow',
    () => {
      for (const dataType of ['recent_locations', 'favorites', 'user_reservations'] as const)
        building.control.stream({ dataType, actionStr: 'retrieve', delay: 2500 })
    },
  ],
])('the desk that is booked now is listed, even if %s', async (_when, slowDown) => {
  slowDown()
  const page = await visit('/app/home?q=1', 'bo')
  await hit(page, '5.247').getByText('Your booking').waitFor()
})

test('the map keeps the bookings of its own day while desks of another day are listed', async () => {
  building.control.book('dan', 'd-hq-3-2', NOW, '2026-12-21T23:00:00Z')
  building.control.book('dan', 'd-hq-3-4', '2026-12-22T23:00:00Z', '2026-12-23T23:00:00Z')
  const page = await visit('/app/location?q=1&filter=desks&term=3.00', 'ada')
  await button(page, /^Filters/).click()
  await chooseDay(page, 'December 23')
  await hit(page, '3.004').getByText('In use').waitFor()
  await hit(page, '3.002').getByText('Available').waitFor()
  await page.locator('.id-d-hq-3-2.place--busy').waitFor({ state: 'attached' })
})

test('the timeline of a room in another time zone shows the hours of its own building', async () => {
  const page = await visit('/app/home?q=1&term=oak 9', 'ada')
  // The room is in Los Angeles, and booked for the first half of each hour from 8 AM.
  const bookings = hit(page, 'Oak 9').locator('.availability-timeline__block--busy')
  await expect.poll(async () => (await bookings.allTextContents())[0], SLOW).toMatch(/8:00\sAM/)
})

test('"See desks" lists only the desks of that neighborhood, with day and hour kept', async () => {
  const page = await visit('/app/location?q=1&filter=neighborhoods', 'ada')
  await button(page, /^Filters/).click()
  await chooseDay(page, 'December 22')
  const futureRequest = page.waitForRequest(new RegExp(`time=${Date.parse('2026-12-22T13:00:00Z')}`))
  await page.getByLabel('Time', { exact: true }).selectOption({ label: '2:00 PM' })
  await futureRequest
  await hit(page, 'Grove').getByRole('button', { name: 'See desks' }).click()

  await button(page, 'Neighborhood Grove').waitFor()
  await button(page, 'Dates December 22, 2026').waitFor()
  expect(await page.getByLabel('Start time').locator(':checked').textContent()).toMatch(/2:00\sPM/)
  await page.locator('.hit-desk').first().waitFor()
  while (await button(page, 'Load More').isVisible()) await button(page, 'Load More').click()
  expect(await page.locator('.hit-desk').count()).toBe(64)
})

test('the neighborhood list offers only "All" for a floor whose list failed to load', async () => {
  const page = await visit('/app/location?q=1&filter=desks', 'ada')
  await button(page, /^Filters/).click()
  building.control.reply({ path: '/building/hq/floor/5/neighborhoods/', status: 500 })
  await page.getByLabel('Floor', { exact: true }).selectOption('5')
  await button(page, 'Neighborhood All').click()
  await expect.poll(() => page.getByRole('menuitemradio').allInnerTexts()).toEqual(['All'])
})

test('with all floors listed, "See on map" shows the neighborhood on its own floor', async () => {
  const page = await visit('/app/home?q=1&filter=neighborhoods', 'ada')
  await button(page, /^Filters/).click()
  await page.getByLabel('Floor', { exact: true }).selectOption('All')
  await hit(page, 'Birch House - Floor 2').getByRole('button', { name: 'See on map' }).first().click()
  await page.getByRole('link', { name: 'Floor 2' }).waitFor()
  expect(address(page)).toBe('/location')
})

test('coworkers can be filtered to first aiders, and logout clears the selected coworker', async () => {
  const page = await visit('/app/location?q=1&filter=coworkers', 'ada')
  await button(page, /^Filters/).click()
  await page.getByLabel('Only show First Aid Assistants').check()
  const others = page.locator('.hit-user').filter({ hasNot: page.getByAltText('First Aid Assistant') })
  await page.locator('.hit-user').first().waitFor()
  await expect.poll(() => others.count(), SLOW).toBe(0)
  expect(await axeViolations(page)).toEqual([])

  await page.locator('.hit-user').first().click()
  await page.getByRole('heading', { name: /upcoming reservation/ }).waitFor()
  expect(await input(page).isDisabled()).toBe(true)
  expect(await axeViolations(page)).toEqual([])

  await logOut(page)
  await page.waitForURL(/login/)
  expect(await page.evaluate('Object.keys(localStorage).join()')).not.toContain('selected_coworker_id')
})

test('the hosted search finds a coworker elsewhere on the campus, and the map shows their day', async () => {
  building.control.book('dan', 'd-works-2-5', '2026-12-22T08:00:00Z', '2026-12-22T16:00:00Z')
  const page = await visit('/app/home?q=1&filter=coworkers&term=dan', 'bo')
  await button(page, 'Dan Holt').click()
  expect(JSON.stringify(building.control.requests('/1/*'))).toContain(encodeURIComponent('lastBuilding:"b-works"'))
  await hit(page, '2.005').getByRole('button', { name: 'SEE ON MAP' }).click()
  await page.locator('.id-d-works-2-5.place--busy').waitFor()
  await page.getByText(/^22 Dec/).waitFor()
})

test('a stored coworker who is not among the hits leaves the list usable', async () => {
  const page = await building.visit('/app/location?q=1&filter=coworkers', {
    as: 'ada',
    before: page => page.addInitScript(`localStorage.setItem('selected_coworker_id', '"gone"')`),
  })
  await page.locator('.hit-user').first().waitFor()
  expect(await input(page).isDisabled()).toBe(false)
})

test('a floor and then a place can be picked; outside the map, a failed move shows a toast', async () => {
  const page = await visit('/app/temperature', 'ada')
  await page.getByRole('link', { name: 'Floor 3' }).click()
  await button(page, 'Floor 4').click()
  // Typing earlier would call off the choice of the floor.
  await expect.poll(() => address(page)).toContain('filter=locations')
  await input(page).fill('north a')
  await button(page, '4 North A').click()
  await page.getByRole('link', { name: '4 North A' }).waitFor()
  await expect.poll(() => address(page), SLOW).toBe('/location')

  await page.getByRole('tab', { name: 'Temperature' }).click()
  await page.getByRole('button', { name: 'Warm My Space' }).waitFor()
  building.control.reply({ method: 'POST', path: '/building/hq/zone/*', status: 500 })
  await input(page).click()
  await button(page, '4 North B').click()
  await page.locator('#mainToast').locator('.toast--error').waitFor()
})

test.each([DESKTOP, PHONE])(
  'tabbing past the results closes the panel and goes on in the page, $width px',
  async size => {
    const page = await visit('/app/location?q=1&term=ballroom', 'ada', size)
    await panel(page).getByText('No matching search results').waitFor()
    const exit = page.getByRole('button', { name: 'Emergency Exit', includeHidden: true })
    for (let tabs = 0; tabs < 10 && !(await exit.evaluate(each => each === document.activeElement)); tabs++)
      await page.keyboard.press('Tab')
    await panel(page).waitFor({ state: 'detached' })
    expect(await exit.evaluate(each => each === document.activeElement)).toBe(true)
  },
)

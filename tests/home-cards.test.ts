/*
 * Plays through the home page's cards for lockers, lift, trains, transit, posts and menu. Booking
 * a locker, calling a lift or changing the station is a PATCH to the card's address, and the
 * outcome may show in the reply or in a later refresh, so the tests alter replies, card contents
 * and time separately. The building and the page have a clock of their own, and both have to move
 * together.
 */
import type { Page, Route } from 'playwright'
import { expect, test } from 'vitest'
import { axeViolations, button, loseResponse, PHONE, useBuilding } from './visit'

const building = useBuilding()

const NOW = '2026-12-21T16:30:00Z'
const LOCKERS = '/v1/cards/card-lockers'
const LIFT = '/v1/cards/card-lift'

function openHome(options: Parameters<typeof building.visit>[1] = {}, address = '/') {
  building.control.setTime(NOW)
  // The options are spread last, so a caller that passes its own `before` replaces the clock's
  // installation.
  return building.visit(address, { as: 'ada', before: page => page.clock.install({ time: NOW }), ...options })
}

const cardOf = (page: Page, name: string) => page.getByRole('article', { name, exact: true })
const choose = (page: Page, label: string, option: string) =>
  page.getByLabel(label, { exact: true }).selectOption({ label: option })
const chosenIn = (select: ReturnType<Page['locator']>) => select.locator('option:checked').innerText()
/**
 * Filters and maps in one pass: a PATCH contributes its body and any other method an empty list.
 */
const bodiesSentTo = (path: string) =>
  building.control.requests(path).flatMap(({ method, body }) => (method === 'PATCH' ? [body] : []))

/**
 * Moves the building first, so that requests sent by the page's timers already meet the new time.
 * Timers that are due fire at most once, however long the jump.
 */
async function passTime(page: Page, seconds: number) {
  building.control.advance(seconds * 1000)
  await page.clock.fastForward(seconds * 1000)
}

async function bookLocker(page: Page, group = 'Small') {
  await choose(page, 'Locker banks', 'Lobby')
  await choose(page, 'Locker groups', group)
  await button(page, 'Book Locker').click()
}

async function releaseLocker(page: Page) {
  await button(page, 'Release locker').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Release locker' }).click()
}

test('a locker is booked after a change of bank, unlocked, counted down and released', async () => {
  const page = await openHome({ viewport: PHONE })
  await choose(page, 'Locker banks', 'Floor 3')
  await choose(page, 'Locker groups', 'Large')
  await choose(page, 'Locker banks', 'Lobby')
  expect(await button(page, 'Book Locker').isDisabled(), 'the group belonged to the other bank').toBe(true)
  expect(await axeViolations(page)).toEqual([])

  await choose(page, 'Locker groups', 'Small')
  await button(page, 'Book Locker').click()
  await page.getByText('Locker booked successfully').waitFor()
  await button(page, 'Unlock').click()
  // Accepts 10 to 19 seconds, since the countdown from 15 may have lost a few by the time it is
  // read.
  await page.getByRole('button', { name: /^Locks in 1\ds$/ }).waitFor()
  await page.getByText('Your locker will automatically lock in 15 seconds').waitFor()
  await passTime(page, 16)
  await button(page, 'Unlock').waitFor()

  await releaseLocker(page)
  await page.getByText('Your locker was successfully released').waitFor()
  expect(await chosenIn(page.getByLabel('Locker banks'))).toContain('Select locker bank')
  // Further bodies and their order are ignored, for choosing a bank sends a PATCH too.
  expect(bodiesSentTo(LOCKERS)).toEqual(
    expect.arrayContaining([
      { lockers_card_input: { action: 4, lockerGroupId: 'lg-small', lockerBankId: 'lb-1' } },
      { lockers_card_input: { action: 3, lockerId: 'lk-1-101', lockerBankId: 'lb-1' } },
    ]),
  )
})

test('a locker action that fails or is declined shows no success message', async () => {
  const page = await openHome()
  // Choosing the bank is already a request, so it is this step that fails, and the selection falls
  // back to its placeholder.
  building.control.reply({ path: LOCKERS, method: 'PATCH', status: 500 })
  await choose(page, 'Locker banks', 'Lobby')
  await page.getByText('Something went wrong.').waitFor()
  expect(await chosenIn(page.getByLabel('Locker banks'))).toContain('Select locker bank')

  await bookLocker(page, 'Parcels (all taken)')
  await page.getByText('There is no locker available for booking').waitFor()
  expect(await page.getByText('successfully').count()).toBe(0)
  expect(await cardOf(page, 'Locker Card').locator(':focus').count(), 'the card keeps the focus').toBe(1)

  await passTime(page, 30)
  await bookLocker(page)
  building.control.reply({ path: LOCKERS, method: 'PATCH', status: 400 })
  await button(page, 'Unlock').click()
  await page.getByText('Something went wrong.').waitFor()

  // Here the refusal is a code inside the card and not a failed request; the page must not take
  // such an answer for success.
  building.control.card('card-lockers', { responseStatusCode: '403' })
  await passTime(page, 9)
  await releaseLocker(page)
  await page.getByText('due to being inactive').waitFor()
  expect(await page.getByText('successfully released').count()).toBe(0)

  // The locker is released on another device.
  building.control.card('card-lockers', { content: { reservedLocker: null, selectedBank: null } })
  // The change reaches the page with the card's refresh, so time has to pass first.
  await passTime(page, 30)
  expect(await chosenIn(page.getByLabel('Locker banks'))).toContain('Select locker bank')
})

test('a locker counts as booked and as released although the responses are lost', async () => {
  const page = await openHome()
  // Set up again before the booking and the release. With the response gone, the success message
  // cannot come from it, and the page must not report an error either.
  await loseResponse(page, `**${LOCKERS}`)
  await choose(page, 'Locker banks', 'Lobby')
  await choose(page, 'Locker groups', 'Small')
  await loseResponse(page, `**${LOCKERS}`)
  await button(page, 'Book Locker').click()
  await page.getByText('Locker booked successfully').waitFor()
  await loseResponse(page, `**${LOCKERS}`)
  await releaseLocker(page)
  await page.getByText('Your locker was successfully released').waitFor()
  expect(await page.getByText('Something went wrong.').count()).toBe(0)
})

test('long texts from the server stay inside their cards on the narrowest phones', async () => {
  const name = 'Fahrradabstellraum im Erdgeschoss'
  const reservedLocker = { lockerId: '1', lockerBankId: 'lb-3', fullDoorNumber: '101', openTime: '15' }
  building.control.card('card-lockers', { content: { selectedBank: { name }, reservedLocker } })
  building.control.card('card-trains', { content: { button: null } })
  const page = await openHome({ viewport: { width: 320, height: 640 } })
  const overflowing = (container: string) =>
    page.locator(`${container} :is(th, td, dd)`).evaluateAll(
      (cells, container) =>
        cells
          .filter(cell => {
            // scrollWidth includes content that sticks out of the cell, unlike its box: a cell at
            // 200 with 130 pixels of content ends at 330 and is reported if the container ends at
            // 310.
            const { right } = cell.closest(container)!.getBoundingClientRect()
            return cell.getBoundingClientRect().left + cell.scrollWidth > right
          })
          .map(cell => cell.textContent),
      container,
    )
  await page.getByText('Delayed, expected').waitFor()
  expect(await overflowing('.card-tile')).toEqual([])
  await cardOf(page, 'Trains').getByRole('button', { name: 'See More' }).click()
  await page.getByRole('dialog').getByText('Delayed, expected').waitFor()
  expect(await overflowing('[role=dialog]')).toEqual([])
})

test('a pending lift call stays shown during a card refresh; a persistent error is shown once', async () => {
  building.control.card('card-lift', { refresh_time: 1 })
  const page = await openHome()
  await choose(page, 'From', '1')
  await choose(page, 'To', '5')
  // The call's request is held in the browser, so that the card's refreshes still report no call.
  const heldCall = new Promise<Route>(resolve => {
    // Only the PATCH is held: its route is handed to the test, which lets it go on later. Other
    // requests for the card pass at once.
    void page.route(`**${LIFT}`, route => (route.request().method() === 'PATCH' ? resolve(route) : route.continue()))
  })
  await button(page, 'Call Lift').click()
  const call = await heldCall
  // As the PATCH is held, the response seen here belongs to a refresh, and its body must have
  // arrived before the display is checked.
  await (await page.waitForResponse(`**${LIFT}`)).finished()
  expect(await page.getByText('Awaiting Arrival').isVisible()).toBe(true)
  await call.continue()
  // A trial click waits until the button could be clicked but does not click it, so no second call
  // is sent.
  await button(page, 'Call New Lift').click({ trial: true })
  await passTime(page, 6)
  await page.getByText('Lift A', { exact: true }).waitFor()
  expect(bodiesSentTo(LIFT)).toEqual([{ id: 'card-lift', area_source_id: 'fhq1', area_destination_id: 'fhq5' }])

  const broken = await openHome({ as: 'dan' })
  const toast = broken.locator('#elevatorError')
  await broken.getByLabel('From', { exact: true }).selectOption({ index: 1 })
  await broken.getByLabel('To', { exact: true }).selectOption({ index: 2 })
  expect(await toast.count()).toBe(0)
  await button(broken, 'Call Lift').click()
  await toast.getByText('under maintenance').waitFor()
  // The wait for the refresh is registered before time moves, or the response could be missed. The
  // toast must then go away although the card's error persists.
  await Promise.all([broken.waitForResponse(`**${LIFT}-works`), passTime(broken, 60)])
  await toast.waitFor({ state: 'detached' })

  building.control.reply({ path: `${LIFT}-works`, method: 'PATCH', status: 500 })
  await button(broken, 'Call Lift').click()
  await toast.getByText('Something went wrong').waitFor()
})

test('a failed station change restores the previous station, and "See More" lists all departures', async () => {
  const page = await openHome()
  const transit = cardOf(page, 'Transit Card')
  await transit.getByLabel('Station').selectOption({ label: 'Harbour' })
  await transit.getByText('Harbour Bridge').waitFor()
  building.control.reply({ path: '/v1/cards/card-bus', method: 'PATCH', status: 500 })
  await transit.getByLabel('Station').selectOption({ label: 'Central' })
  await page.getByText('Something went wrong.').waitFor()
  expect(await chosenIn(transit.getByLabel('Station'))).toContain('Harbour')

  await transit.getByRole('button', { name: 'See More' }).click()
  // `count()` does not wait, so it is polled until the rows are there.
  await expect.poll(() => page.getByRole('dialog', { name: 'Bus and tram' }).locator('tbody tr').count()).toBe(9)
  expect(await axeViolations(page)).toEqual([])
})

test('cards neither run nor link to scripts from the server, and posts update on refresh', async () => {
  // With this style the image would cover the page, and the click on "Airport" would not get
  // through, because Playwright wants the target itself to receive it.
  const left = { values: ['/media/line-s1.svg'], styleValues: 'position:fixed;inset:0;width:100vw;height:100vh' }
  // Inserted as live markup, the image would set the flag on loading; shown as text or stripped,
  // it cannot.
  const center = { values: ['<img src="/media/train.svg" onload="window.hostile = true">Airport', ''] }
  const content = { entries: [{ left, center }], button: { url: 'javascript:alert(1)' } }
  building.control.card('card-trains', { content })
  const page = await openHome()
  await cardOf(page, 'Trains').getByText('Airport').click()
  expect(await cardOf(page, 'Trains').getByRole('link').count()).toBe(0)
  expect(await page.evaluate(() => 'hostile' in window)).toBe(false)

  await page.getByText('Rosa Fink').waitFor()
  building.control.card('card-feed', { content: { posts: [{ userName: 'Udo Lang', text: 'Cake in the lobby' }] } })
  await passTime(page, 300)
  await page.getByText('Cake in the lobby').waitFor()
})

test("the menu opens on the building's day when the device is already in the next one", async () => {
  // 16:30 UTC is already 01:30 on 22 December in Tokyo, while the menu must still open on Monday
  // the 21st.
  const page = await openHome({ timezoneId: 'Asia/Tokyo' })
  expect(await chosenIn(page.getByLabel('Date'))).toContain('12/21 Monday')
})

test('on the phone, links open in the system browser and the assistant opens in Edge', async () => {
  const phoneScript = { device: { platform: 'Android' } } as const
  const page = await openHome({ viewport: PHONE, phoneScript }, building.phoneApp())
  await page.getByRole('link', { name: 'Get Directions' }).click()
  await page.getByLabel('What may TOBRA assist you with?').fill('a&b c')
  await page.keyboard.press('Enter')
  const calls = () => page.evaluate(() => activeFakePhone?.calls.map(([name, url]) => [name, url]))
  // The question "a&b c" has to arrive as a%26b%20c, for a bare ampersand would end the parameter.
  // The list may hold other calls as well.
  await expect.poll(calls).toEqual(
    expect.arrayContaining([
      ['openInSystemBrowser', 'https://example.org/map?to=garage-north'],
      ['launchApp', `microsoft-edge:${building.phoneServer()}/assistant/?q=a%26b%20c`],
    ]),
  )
})

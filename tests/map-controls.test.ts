/*
 * Checks the controls around the map: day and hours, coworkers, layers, neighborhoods and floors,
 * on a desktop, a phone and a phone held sideways. `openMap` sets the time and waits until free
 * desks are drawn. The `choose…` helpers then only fill in the controls, and the map must stay as
 * it is until "View availability" submits them. Effects are read from CSS classes, button labels
 * and the requests that the server recorded.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { tapPlace } from './floor-plan'
import { axeViolations, button, PHONE, useBuilding } from './visit'

const building = useBuilding()
/** Monday, 10:07 in Berlin. */
const NOW = '2026-12-21T09:07:00Z'

/**
 * The options are spread last, so a caller can replace any default, including `before`. A test
 * that does so sets the browser's clock itself, while the server stays at `NOW`.
 */
async function openMap(options: Parameters<typeof building.visit>[1] = {}) {
  building.control.setTime(NOW)
  // This sets the date that the page sees but, unlike an installed clock, gives the test no
  // control over timers.
  const before = (page: Page) => page.clock.setSystemTime(NOW)
  const page = await building.visit('/app/location', { as: 'ada', before, ...options })
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  return page
}

/**
 * The whole class string is compared, so any change in how this desk is drawn counts, not only
 * free or busy.
 */
const deskClass = (page: Page) => page.locator('.id-d-hq-3-245').first().getAttribute('class')
const posts = (path: string) => building.control.requests(path).filter(({ method }) => method === 'POST')

/**
 * Selects 2 to 4 PM on December 22 and does not submit. It expects the day button to show today,
 * so it cannot be called twice in a row.
 */
async function chooseTomorrowAfternoon(page: Page) {
  await button(page, 'Today (21-Dec)').click()
  await button(page, /December 22/).click()
  await button(page, /^from/).click()
  await page.getByRole('option', { name: /^2:00.PM/ }).click()
  await button(page, 'to Select').click()
  await page.getByRole('option', { name: /^4:00.PM/ }).click()
}

/**
 * Expects that nobody is chosen yet, as it finds the button by its count of 0. Accessibility is
 * checked while the list is open.
 */
async function chooseTwoCoworkers(page: Page) {
  await button(page, 'Coworkers 0').click()
  await page.getByRole('checkbox').nth(0).check()
  await page.getByRole('checkbox').nth(1).check()
  expect(await axeViolations(page)).toEqual([])
  await button(page, 'Confirm selection').click()
}

test('the map shows another day only once submitted; returning to today restores the layers', async () => {
  building.control.setTime(NOW)
  // 12:00 to 16:00 UTC is 1 to 5 PM in Berlin, which covers the 2 to 4 PM chosen below. The desk
  // must therefore turn busy for that day.
  building.control.book('dan', 'd-hq-3-245', '2026-12-22T12:00:00Z', '2026-12-22T16:00:00Z')
  const page = await openMap()
  const today = await deskClass(page)
  await chooseTomorrowAfternoon(page)
  await chooseTwoCoworkers(page)
  expect([await deskClass(page), await page.locator('.coworker-pin').count()]).toEqual([today, 0])

  await button(page, 'View availability').click()
  await page.locator('.summary-chip :focus').getByText('2:00pm - 4:00pm').waitFor()
  await expect.poll(() => deskClass(page)).toContain('place--busy')
  expect(await page.locator('.coworker-pin').count()).toBe(2)
  await button(page, 'Toggle Map Menu').click()
  const temperature = page.locator('#layersMenu').getByRole('button', { name: 'Temperature' })
  // Temperature is off and cannot be switched on while another day is shown. The last line of the
  // test expects it to be on again after the return to today.
  expect([await temperature.isDisabled(), await temperature.getAttribute('aria-pressed')]).toEqual([true, 'false'])

  await button(page, 'Close').click()
  await expect.poll(() => deskClass(page)).toBe(today)
  await page.locator(':focus', { hasText: 'Today (21-Dec)' }).waitFor()
  await button(page, 'Toggle Map Menu').click()
  expect(await temperature.getAttribute('aria-pressed')).toBe('true')
})

test('"Book Room" hands the hours that the user chose for today to the form, but not the default ones', async () => {
  const page = await openMap()
  // The texts of the selected options are joined into one string, so a single pattern can check
  // the start and the end in their order.
  const chosenTimes = async () => (await page.locator('main select option:checked').allInnerTexts()).join()
  await button(page, /^from/).click()
  await page.getByRole('option', { name: /^8:15.PM/ }).click()
  await button(page, /^to/).click()
  await page.getByRole('option', { name: /^9:45.PM/ }).click()
  await button(page, 'View availability').click()
  await tapPlace(page.locator('.id-zr-hq-3-2').first())
  await page.getByRole('link', { name: 'Book Room' }).click()
  await expect.poll(chosenTimes).toMatch(/8:15.PM.*9:45.PM/s)

  await page.getByRole('tab', { name: 'Maps' }).click()
  // Closing the summary discards the hours submitted before. Only coworkers are submitted next, so
  // the form must offer its own times from 10:07 AM and not 8:15 PM.
  await button(page, 'Close').click()
  await chooseTwoCoworkers(page)
  await button(page, 'View availability').click()
  // The map has moved to the coworkers' desks.
  await page.locator('#auralo-search-input').fill('elm 3')
  await button(page, 'Elm 3').first().click()
  await page.getByRole('link', { name: 'Book Room' }).click()
  await expect.poll(chosenTimes).toMatch(/10:07.AM.*10:45.AM/s)
})

test('on a phone, hours are submitted from the drawer and the chosen coworkers can be edited', async () => {
  const page = await openMap({ viewport: PHONE })
  const room = page.locator('.id-zr-hq-3-1').first()
  await tapPlace(room)
  await page.locator('.map-drawer').waitFor()
  await button(page, 'Today (21-Dec)').click()
  // Opening the day picker has to close the room's drawer. The room is then tapped again to check
  // that "Clear selection" removes both the ring and the drawer.
  await page.locator('.map-drawer').waitFor({ state: 'detached' })
  await button(page, /December 22/).click()
  await tapPlace(room)
  await page.locator('.selection-ring').waitFor()
  await button(page, 'Clear selection').click()
  expect(await page.locator('.selection-ring, .map-drawer').count()).toBe(0)

  await chooseTomorrowAfternoon(page)
  await chooseTwoCoworkers(page)
  await button(page, 'View availability').click()
  await button(page, 'Edit selections').click()
  await expect.poll(() => page.getByRole('checkbox', { checked: true }).count()).toBe(2)
  await page.keyboard.press('Escape')
  await button(page, 'Clear selection').click()
  await button(page, 'Today (21-Dec)').waitFor()
})

test('on a wide phone held sideways, coworkers can be chosen and a room opens in the drawer', async () => {
  // At this width the room must still open in a drawer and not in a popup, which the "Close
  // drawer" button shows.
  const page = await openMap({ viewport: { width: 844, height: 390 } })
  await tapPlace(page.locator('.id-zr-hq-3-1').first())
  await button(page, 'Close drawer').click()
  await chooseTwoCoworkers(page)
  await button(page, 'Coworkers 2').waitFor()
})

test('the default start time advances with the clock, and the day rolls over at midnight', async () => {
  // 22:50 UTC is 11:50 PM in Berlin. The clock is installed here because the test moves it: five
  // minutes lead to 11:55 PM, and six more to 12:01 AM on December 22.
  const page = await openMap({ before: page => page.clock.install({ time: '2026-12-21T22:50:00Z' }) })
  await button(page, /^from 11:50.PM/).waitFor()
  await page.clock.fastForward('05:00')
  await button(page, /^from 11:55.PM/).waitFor()
  await page.clock.fastForward('06:00')
  await button(page, 'Today (22-Dec)').waitFor()
})

test('saves hidden neighborhoods, views a floor without moving the user, and toggles the campus', async () => {
  const page = await openMap()
  await button(page, 'Toggle Map Menu').click()
  await button(page, 'Show Legend').click()
  await page.getByText('Recently in-use').waitFor()
  await button(page, 'Neighborhoods').click()
  await button(page, 'Choose neighborhoods').click()
  await page.getByRole('checkbox', { name: 'Brook' }).uncheck()
  expect(await axeViolations(page)).toEqual([])
  // Unchecking one neighborhood saves the ones that remain visible, grouped by building and floor.
  // The array must match in length too, so exactly one POST is expected.
  await expect
    .poll(() => posts('/users/u-ada/preferences/selectedNeighborhood'))
    .toMatchObject([{ body: { selectedNeighborhood: { 'b-hq': { fhq3: ['n-hq-3-1', 'n-hq-3-3', 'n-hq-3-4'] } } } }])
  await page.keyboard.press('Escape')

  await button(page, 'Floor 5').click()
  await page.locator('.id-d-hq-5-1').waitFor({ state: 'attached' })
  // Looking at floor 5 must not send a new location for the user, so no POST to the building is
  // allowed.
  expect(posts('/building/b-hq/')).toEqual([])

  await button(page, 'Birch Park VIEW MAP').click()
  await button(page, 'Birch House, Floor 3 VIEW MAP').click()
  await page.locator('.id-d-hq-3-1').waitFor({ state: 'attached' })
})

/*
 * Drives wayfinding in a browser page against the demo building: choosing both ends, stepping
 * through the floors of a route, the emergency exit, and failing, late or absent responses.
 * Several tests get their route from `openRoute`, and `chooseOtherBuilding` extends it across the
 * campus. `moves` collects the POST requests that change the user's location, which tells looking
 * at another floor apart from being there. Failing and held responses are arranged before the
 * action that requests them.
 */
import type { Locator, Page } from 'playwright'
import { expect, test } from 'vitest'
import { locations } from '../demo/seed/locations'
import { tapFloor } from './floor-plan'
import { axeViolations, button, DESKTOP, PHONE, useBuilding } from './visit'

const NOW = '2026-12-21T09:10:00Z'
const building = useBuilding({ now: NOW })
const PATH = '/v1/directions/path'

const visit = (address: string, viewport = DESKTOP) =>
  building.visit(address, { as: 'ada', viewport, before: page => page.clock.setSystemTime(NOW) })
/**
 * `exact` is needed because a name otherwise matches as a part of a label in any case, and "to"
 * occurs in many labels.
 */
const end = (page: Page, name: 'From' | 'To') => page.getByRole('textbox', { name, exact: true })
const stepFree = (page: Page) => page.getByRole('switch', { name: /accessible routes/ })
const floorShown = (page: Page, name: string) => page.locator(`.floor-picker [aria-current][title="${name}"]`).waitFor()
const moves = () => building.control.requests('/building/*').filter(({ method }) => method === 'POST')

async function bottomOf(element: Locator) {
  const { y, height } = (await element.boundingBox())!
  return y + height
}

/**
 * The URL marks both phases: `term` appears once the search has taken up the text, and the query
 * is gone once the place has been accepted. Without the first wait, the click could hit an earlier
 * result.
 */
async function choose(page: Page, name: 'From' | 'To', place: string) {
  await end(page, name).fill(place)
  await page.waitForURL(/term=/)
  await button(page, place).first().click()
  await page.waitForURL(/directions$/)
}

/**
 * The page fills in "From" by itself with the user's place. The destination is typed only after
 * that, and the start button then shows that a route has arrived.
 */
async function openRoute(place: string, viewport = DESKTOP) {
  const page = await visit('/app/location/directions', viewport)
  await expect.poll(() => end(page, 'From').inputValue(), { timeout: 15_000 }).toContain('Birch House - Floor 3')
  await choose(page, 'To', place)
  await button(page, 'Start Directions').waitFor()
  return page
}

/**
 * Goes through the results from building to floor to location. The `Q` in the last selector is a
 * quadratic curve in SVG path data, so the wait ends when the hops between buildings have been
 * drawn.
 */
async function chooseOtherBuilding(page: Page) {
  await end(page, 'To').click()
  await page.locator('#auralo-search-results').getByText('Buildings', { exact: true }).click()
  await button(page, 'Birch Works').click()
  await page.locator('.hit-floor button').first().click()
  await page.locator('.hit-location button').first().click()
  await page.locator('.route-overlay__dots--hops[d*=Q]').waitFor({ state: 'attached' })
}

test('a step-free route can be stepped through by keyboard without changing the user’s location', async () => {
  const page = await openRoute('Oak 5', PHONE)
  await Promise.all([page.waitForResponse(/accessibility=100/), stepFree(page).press('Space')])
  await page.locator('.directions-layer__spinner').waitFor({ state: 'detached' })
  expect(await axeViolations(page)).toEqual([])

  await button(page, 'Start Directions').press('Enter')
  await page.locator('.directions-marker--next.directions-marker--elevator').getByText('Floor 5').waitFor()
  // Goes to whatever has focus, so it works only if starting the directions has moved the focus to
  // a control that leads on.
  await page.keyboard.press('Enter')
  await page.getByText('Arrived').waitFor()
  expect(await axeViolations(page)).toEqual([])

  await page.locator('.floor-picker').getByRole('button', { name: 'Floor 4' }).click()
  await button(page, 'Back to Directions').click()
  await page.locator('.directions-marker--previous').click()
  await page.getByText('1 / 2').waitFor()
  await button(page, 'Next').click()
  await button(page, 'Done').click()
  await floorShown(page, '3')

  await button(page, 'Swap to and from locations').click()
  await floorShown(page, '5')
  expect(await end(page, 'From').inputValue()).toBe('Oak 5, Birch House - Floor 5')
  await button(page, 'Remove query From').click()
  await page.locator('.route-overlay').waitFor({ state: 'detached' })
  expect(moves()).toEqual([])
})

test('a route across the campus displays other buildings without changing the user’s location', async () => {
  building.control.reply({ path: '/location_data/?campus*', status: 500 })
  const page = await openRoute('Oak 5')
  await chooseOtherBuilding(page)
  // Takes the first building link of the seed data. Corners 0 and 2 of a rectangle lie opposite
  // each other, so their mean is its centre: (10, 20) and (30, 60) would give (20, 40).
  const link = locations.flatMap(({ floors }) => floors.flatMap(({ buildingLinks = [] }) => buildingLinks))[0]!
  const [[corner, , opposite]] = link.shape.coordinates as [[[number, number], unknown, [number, number]]]
  await tapFloor(page, { x: (corner[0] + opposite[0]) / 2, y: (corner[1] + opposite[1]) / 2 })

  // This fails the first attempt to start. The second press has to succeed, so the error must
  // leave the route itself in place.
  building.control.reply({ path: '*b-hq*', status: 500 })
  await button(page, 'Start Directions').click()
  await page.getByText('This floor of the route could not be loaded.').waitFor()
  await button(page, 'Start Directions').click()
  // The route has four legs: two in Birch House, one across the campus and one in the other
  // building. The last is left with `Done`, so the loop stops at the third.
  for (const step of ['1 / 4', '2 / 4', '3 / 4']) {
    await page.getByText(step).waitFor()
    if (step === '2 / 4') await page.locator('.directions-marker--next').getByText('EXIT').waitFor()
    await button(page, 'Next').click()
  }
  await button(page, 'Done').click()
  await button(page, 'Start Directions').click()
  await floorShown(page, '3')

  // Holds the campus data until the user has left the directions. Once released, the late answer
  // must not replace Floor 3, which is where the user is.
  const release = building.hold({ path: '/location_data/b-park/' })
  await button(page, 'Exit Directions').click()
  await page.getByRole('link', { name: 'Cancel directions search' }).click()
  release()
  await page.getByText('Loading building data').waitFor({ state: 'detached' })
  await floorShown(page, '3')
  expect(moves()).toEqual([])
})

test('the emergency exit is offered while a route displays the campus, and starts at the user’s place', async () => {
  const page = await openRoute('Oak 5')
  await chooseOtherBuilding(page)
  await button(page, 'Emergency Exit').click()
  await floorShown(page, '3')
  expect(await end(page, 'From').inputValue()).toContain('Birch House - Floor 3')
  expect(moves()).toEqual([])
})

test('ignores a stale route response; a failed request clears the route and shows an error', async () => {
  const page = await openRoute('Oak 5')
  // Holds the step-free request, the second for a path after that of `openRoute`, and lets it end
  // as a 404. The swap below sends a newer request, which is answered first.
  const release = building.hold({ path: PATH, status: 404, body: { code: 5 } })
  await stepFree(page).click()
  await expect.poll(() => building.control.requests(PATH)).toHaveLength(2)
  await button(page, 'Swap to and from locations').click()
  await floorShown(page, '5')
  // The held response is the one that fails, so `!response.ok()` picks it out. The wait is set up
  // before the release, or the response could be missed.
  const staleResponse = page.waitForResponse(response => response.url().includes(PATH) && !response.ok())
  release()
  await staleResponse
  // Using the newer route shows that it has survived, and gives a wrongly displayed error time to
  // appear before it is counted.
  await button(page, 'Start Directions').click()
  await button(page, 'Exit Directions').click()
  expect(await page.getByText('no path could be found').count()).toBe(0)

  building.control.reply({ path: PATH, status: 500 })
  await stepFree(page).click()
  await page.getByText('The route could not be loaded').waitFor()
  expect(await page.locator('.route-overlay').count()).toBe(0)

  building.control.reply({ path: PATH, status: 404, body: { code: 5 } })
  await stepFree(page).click()
  await page.getByText('no path could be found').waitFor()
})

test('the exit route starts at the user’s location, even from another floor or without directions', async () => {
  // Both kinds of directions are switched off, and the exit route has to work nonetheless.
  const directions = { building: false, campus: false }
  building.control.reply({ path: '/current_features', times: 0, merge: { directions } })
  const page = await visit('/app/location', PHONE)
  await page.locator('.floor-picker').getByRole('button', { name: 'Floor 5' }).click()
  expect(await page.getByRole('link', { name: 'Go to Directions Page' }).count()).toBe(0)
  await button(page, 'Emergency Exit').click()
  await button(page, 'Start Directions').waitFor()
  await floorShown(page, '3')
  expect(await stepFree(page).or(button(page, 'Swap to and from locations')).count()).toBe(0)

  await end(page, 'From').click()
  await page.waitForURL(/q=1/)
  await page.keyboard.press('Escape')
  await button(page, 'Start Directions').click()
  await button(page, 'Next').click()
  await page.getByText('EVAC').waitFor()
})

test('on the campus map, the exit route starts at the user’s last place on the campus', async () => {
  const page = await visit('/app/location', PHONE)
  await button(page, 'Birch Park VIEW MAP').click()
  await button(page, 'Birch House, Floor 3 VIEW MAP').waitFor()
  // Reloading discards what the page held in memory, so the user's last place has to be found
  // again while the campus map is displayed.
  await page.reload()
  await button(page, 'Emergency Exit').click()
  await button(page, 'Start Directions').waitFor()
  expect(await end(page, 'From').inputValue()).toContain('Birch House - Floor 3')
})

test('Tab moves from "From" to "To" while the results are open, and searches for that end', async () => {
  const page = await visit('/app/location/directions')
  await end(page, 'From').fill('Oak')
  await page.waitForURL(/term=Oak/)
  await end(page, 'From').press('Tab')
  await page.waitForURL(url => !url.search.includes('term'))
  // Typed without naming a field, so the text reaches "To" only if Tab has put the focus there.
  await page.keyboard.type('Oak 5')
  await button(page, 'Oak 5').first().click()
  await expect.poll(() => end(page, 'To').inputValue()).toContain('Birch House - Floor 5')
})

test('the exit route and its plans stay when the network is lost and the phone is turned sideways', async () => {
  const page = await visit('/app/location', PHONE)
  const planOfExit = page.waitForResponse(/img\/1\/inverted/)
  await button(page, 'Emergency Exit').click()
  await button(page, 'Start Directions').click()
  // A response is available as soon as its headers are. `finished` waits for the whole plan, which
  // going offline could otherwise cut short.
  await (await planOfExit).finished()
  await page.context().setOffline(true)
  await page.locator('#connectivityError').waitFor()
  await button(page, 'Next').click()
  await page.getByText('EVAC').waitFor()
  await page.locator('.leaflet-tile-loaded').first().waitFor()

  await page.setViewportSize({ width: 844, height: 390 })
  await expect.poll(async () => (await page.locator('.directions-actions').boundingBox())!.height).toBeLessThan(70)
  const exit = page.locator('.route-overlay__dot').last()
  // The gap between the exit's ring and the buttons below it: a ring that ends at 300 and buttons
  // that start at 320 give 20. At zero or less, the buttons would touch or cover the exit.
  const clearance = async () => (await page.locator('.directions-actions').boundingBox())!.y - (await bottomOf(exit))
  await expect.poll(clearance).toBeGreaterThan(0)
  // On a map this low, a sign above the exit would cover the last part of the route.
  const [sign, ring] = [await page.locator('.directions-marker--evac').boundingBox(), await exit.boundingBox()]
  expect(sign!.x + sign!.width).toBeLessThanOrEqual(ring!.x)
  await page.locator('.leaflet-tile-loaded').first().waitFor()
  expect(await button(page, 'Today (21-Dec)').isVisible()).toBe(false)
})

test('without a network, a request for another route keeps the displayed one with its ends and switch', async () => {
  const page = await openRoute('Oak 5', PHONE)
  await page.context().setOffline(true)
  await stepFree(page).click()
  await page.locator('#connectivityError').waitFor()
  // The switch has to fall back to the state of the route that stayed, since the step-free one
  // could not be fetched.
  await expect.poll(() => stepFree(page).getAttribute('aria-checked')).toBe('false')
  await button(page, 'Swap to and from locations').click()
  await expect.poll(() => end(page, 'To').inputValue()).toContain('Oak 5')
  await button(page, 'Start Directions').click()
  await button(page, 'Next').click()
  await page.getByText('Arrived').waitFor()
  await page.context().setOffline(false)
  await page.locator('#connectivityError').waitFor({ state: 'detached' })
  expect(await page.getByText('Error loading floor data').count()).toBe(0)
})

test('"Directions to here" sets the destination, and a coworker’s desk can be the origin', async () => {
  const page = await visit('/app/location', PHONE)
  // The tap goes to a point on the plan, not to an element, so Playwright would not wait for the
  // plan by itself.
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  await tapFloor(page, { x: 300, y: 700 })
  await button(page, 'Directions to here').click()
  expect(await end(page, 'To').inputValue()).toBe('3 North A, Birch House - Floor 3')
  expect(await end(page, 'From').inputValue()).toBe('')

  await end(page, 'From').click()
  await page.locator('#auralo-search-results').getByText('Coworkers', { exact: true }).click()
  const coworker = page.locator('.hit-user button').first()
  const name = await coworker.innerText()
  await coworker.click()
  await page.getByRole('button', { name: /See workspace/i }).click()
  await button(page, 'Start Directions').waitFor()
  expect(await end(page, 'From').inputValue()).toContain(`${name}, Birch`)
  // Only the tap that opened the popup has moved the user.
  expect(moves()).toHaveLength(1)
})

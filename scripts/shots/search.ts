/*
 * Shoots the search panel over the map. `panelShot` sets the building and the page to the same
 * Monday, opens the map with the search in its address, waits for a result and then runs `act`.
 * The query chooses the filter or term; `act` goes on from there with filters, dates or a press on
 * a hit.
 */
import type { Page } from 'playwright'
import type { Shot } from '../shot'

const MONDAY = '2026-12-21T09:10:00Z'

/** A shot of the panel over the map, opened with this query and then changed by `act`. */
const panelShot = (name: string, query: string, act?: (page: Page) => Promise<unknown>, user = 'ada'): Shot => ({
  name: `search-${name}`,
  user,
  async show(page, { url, control }) {
    control.setTime(MONDAY)
    await page.clock.install({ time: MONDAY })
    // With an empty query the address ends in `q=1&`, which still parses as `q` alone.
    await page.goto(`${url}/app/location?q=1&${query}`)
    // Either a hit or the empty notice ends the wait, so a search without hits, such as `nothing`,
    // doesn't time out.
    await page.locator('.search-hit, .search-status__empty').first().waitFor()
    await act?.(page)
    await page.waitForTimeout(1500)
  },
})

const openFilters = (page: Page) => page.getByRole('button', { name: /^Filters/ }).click()
async function openCalendar(page: Page) {
  await openFilters(page)
  await page.getByRole('button', { name: /^Dates/ }).click()
}

export const shots: Shot[] = [
  panelShot('start', ''),
  panelShot('term', 'term=o'),
  panelShot('nothing', 'term=ballroom'),
  panelShot('buildings', 'filter=buildings', openFilters, 'bo'),
  panelShot('rooms', 'filter=rooms', async page => {
    await openCalendar(page)
    await page.getByRole('button', { name: /December 22/ }).click()
    await page.getByRole('button', { name: 'Done' }).click()
  }),
  panelShot('calendar', 'filter=desks', openCalendar),
  panelShot('desks', 'filter=desks'),
  panelShot('neighborhoods', 'filter=neighborhoods'),
  panelShot('amenities', 'filter=amenities'),
  panelShot('coworkers', 'filter=coworkers', async page => {
    await openFilters(page)
    await page.getByLabel('Only show the people with reservations').check()
  }),
  panelShot('coworker', 'filter=coworkers', page => page.locator('.hit-user').first().click()),
]

/*
 * Walks through two long user journeys, each in the web build at desktop size and in the phone
 * build: a desk booking up to the check-in, and a first visit with a temperature vote and a
 * service request. The steps build on each other, since the check-in needs the booking made
 * earlier in the same test. `building.control` prepares the users and gives access to the recorded
 * requests.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { tapFloor } from './floor-plan'
import { answerPrompt, button, DESKTOP, PHONE, useBuilding } from './visit'

/** A Monday, 9:10 in Berlin. */
const NOW = '2026-12-21T08:10:00Z'
const building = useBuilding({ now: NOW })

/**
 * `address` is a function, so it is called when a test opens the page and not while this table is
 * built.
 */
const builds = [
  { build: 'web', address: () => '/', viewport: DESKTOP },
  { build: 'phone', address: building.phoneApp, viewport: PHONE },
]

const open = ({ address, viewport }: (typeof builds)[number], as: string) =>
  building.visit(address(), {
    as,
    viewport,
    timezoneId: 'Europe/Berlin',
    // The page gets the same NOW as useBuilding, so the booking test can pick December 21 as the
    // current day.
    before: page => page.clock.setSystemTime(NOW),
  })

const action = (page: Page, name: string) => page.locator('.popup-actions').getByText(name, { exact: true })
/** Desktops have a tab for the home page. On phones, the header's back button leads there page by page. */
async function goHome(page: Page) {
  // The locator is resolved anew for each click, so it stays usable from page to page.
  const control = page.getByRole('tab', { name: 'Home' }).or(page.locator('.mobile-header__back')).first()
  while (!page.url().endsWith('/app/home')) {
    // Waiting for a different address keeps the loop from testing the old one and clicking once
    // too often.
    const address = page.url()
    await control.click()
    await page.waitForURL(url => url.href !== address)
  }
}

test.each(builds)(
  'in the $build build, a desk is found, booked, shown on the map, routed to and checked in to',
  async build => {
    building.control.place('hal', 'za-hq-3-5')
    // The desk bookings card is shown only to users of the hosted search.
    building.control.user('hal', {
      on_prem_search: false,
      algolia_app_id: 'BIRCHDEMO',
      algolia_token: 'birch-search-only',
      algolia_master_index: 'birch',
    })
    const page = await open(build, 'hal')
    // A locator looks up its element on each use, so this one still works after the trip to the
    // map and back.
    const card = page.getByRole('group', { name: 'Scheduled Desk Bookings' })
    await card.getByRole('link', { name: 'Book a desk' }).click()
    await page.locator('#auralo-search-input').fill('3.241')
    await page.locator('.search-hit', { hasText: '3.241' }).getByRole('button', { name: 'Book' }).click()
    await page.getByLabel('Select Date').click()
    await page.getByRole('grid').getByRole('button', { name: 'December 21, 2026' }).click()
    await button(page, 'Complete booking').click()
    await page.getByText('Your desk booking has been confirmed').first().waitFor()
    await page.getByRole('dialog').getByText('Reservation Reminder').waitFor()
    await answerPrompt(page, /close/i)

    await card.getByRole('button', { name: /Floor 3/ }).click()
    await page.locator('.id-d-hq-3-241').first().waitFor()
    await page.getByText('Directions to here').click()
    await page.getByRole('textbox', { name: 'From', exact: true }).fill('Oak 3')
    // The search term has to reach the URL before a result is picked.
    await page.waitForURL(/term=/)
    await button(page, 'Oak 3').first().click()
    await button(page, 'Start Directions').click()
    await button(page, 'Done').click()

    await goHome(page)
    await card.getByRole('button', { name: 'Check-In' }).click()
    await page.getByText('Desk Check-in Successful').waitFor()
  },
)

test.each(builds)(
  'in the $build build, a new user picks a building and a zone, votes there and reports a fault',
  async build => {
    const page = await open(build, 'cleo')
    for (const name of [/Germany/, /Berlin/, /Birch House/]) await button(page, name).click()
    await button(page, 'Got it!').click()
    // The map opens through a link or a tab, whichever the build offers; `first` keeps the click
    // valid if both match.
    await page
      .getByRole('link', { name: /Map/ })
      .or(page.getByRole('tab', { name: 'Maps' }))
      .first()
      .click()
    // The zone only has to be in the DOM; by default waitFor would also require it to be visible.
    await page.locator('.id-zr-hq-1-1').first().waitFor({ state: 'attached' })
    await tapFloor(page, { x: 2000, y: 700 })
    await action(page, 'Temperature').click()
    await page.getByRole('button', { name: 'Cool My Space' }).click()
    await page.getByText('You can make another request in 10 minutes.').waitFor()
    // A wish for cooler air is sent as the complaint 'toohot'. The tap picks the zone by
    // coordinates, so the pattern leaves its last number open. Comparing the whole list also
    // proves that exactly one vote was sent.
    expect(building.control.requests('*/complain/*').map(({ path }) => path)).toEqual([
      expect.stringMatching(/id:za-hq-1-\d+\/toohot/),
    ])

    await goHome(page)
    await button(page, 'Begin facility service request').click()
    const field = (label: string) => page.getByRole('dialog').getByLabel(label, { exact: true })
    const proceed = () => page.locator('[name=continue]').click()
    await field('Building floor').selectOption('1')
    await proceed()
    await field('Select type').selectOption('IT')
    await field('Category').selectOption('Printer')
    await proceed()
    await field('Description').fill('Paper jam')
    await field('Detailed description').fill('Since this morning')
    // The first click leaves the description step, the second a step in which the test fills in
    // nothing.
    await proceed()
    await proceed()
    await page.getByText('Your request ID: WO-1001').waitFor()
  },
)

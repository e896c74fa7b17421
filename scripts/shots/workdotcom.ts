/*
 * Shoots the pages for visits, shifts and entry passes. `shotOf` prepares the demo data, opens the
 * home page as Bo, follows `links` one by one and then runs `act`. An empty list of links, as for
 * `card`, stays on the home page.
 */
import type { Page } from 'playwright'
import type { Shot } from '../shot'

const NOW = '2026-12-21T07:30:00Z'

/** A shot taken after following these links from the home page, and then `act`. */
const shotOf = (name: string, links: RegExp[], act?: (page: Page) => Promise<unknown>): Shot => ({
  name: `workdotcom-${name}`,
  user: 'bo',
  now: NOW,
  async show(page, { url, control }) {
    control.checkIn('r-bo-1', { isModalShown: true })
    // `page.request` shares the cookies of the browser context, so the request is made as the
    // signed-in user.
    await page.request.get(`${url}/workdotcom/demo/survey?id=sh-today-4&fine=on`)
    await page.goto(url)
    for (const link of links) await page.getByRole('link', { name: link }).click()
    // Without `act`, a card on the page is the sign that it has loaded.
    await (act ? act(page) : page.locator('.workdotcom-page .card').first().waitFor())
  },
})

const schedule = [/Schedule Visits/, /^Scheduling$/]
/**
 * Three links in turn: Schedule Visits, Scheduling, Managed scheduling.
 */
const managedPlan = [...schedule, /Managed scheduling/]

export const shots: Shot[] = [
  shotOf('card', [], page => page.getByRole('link', { name: 'Schedule Visits' }).scrollIntoViewIfNeeded()),
  shotOf('surveys', [/Schedule Visits/]),
  shotOf('shifts', [/View Entry Passes/]),
  shotOf('pass', [/View Entry Passes/, /^View Entry Pass$/], page => page.locator('.entry-pass').waitFor()),
  shotOf('schedule', schedule, page => page.getByText('Managed scheduling').waitFor()),
  shotOf('availability', managedPlan, page => page.getByRole('button', { name: /December 30/ }).click()),
  shotOf('submitted', managedPlan, async page => {
    await page.getByRole('button', { name: 'Submit response' }).click()
    await page.getByRole('dialog').waitFor()
  }),
  shotOf('days', [...schedule, /Self scheduling/], page => page.getByText('Select a day').waitFor()),
  shotOf('offers', [...schedule, /Self scheduling/, /12\/23/], page => page.getByRole('radio').first().check()),
]

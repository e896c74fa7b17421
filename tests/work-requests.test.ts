/*
 * Tests the forms for reporting a fault, from the multi-step dialog on the home page to the
 * separate anonymous form, with the focus on what the user learns when a send fails, stalls or
 * gets no response. `reportAtHarborPoint` and `describeFault` walk through the dialog, using
 * `field` and `proceed` for its inputs and steps. The tests then compare what the page shows with
 * what the demo server received, read through `lastBody` and `analytics`. Reply rules and route
 * handlers are set up before the step that sends the request.
 */
import type { Page, Route } from 'playwright'
import { expect, test } from 'vitest'
import { axeViolations, button, loseResponse, PHONE, useBuilding } from './visit'

const building = useBuilding()

/**
 * The match is exact because "Description" would otherwise also find "Detailed description" and
 * "Space description".
 */
const field = (page: Page, label: string) => page.getByRole('dialog').getByLabel(label, { exact: true })
const proceed = (page: Page) => page.locator('[name=continue]').click()
/**
 * The cards are also loaded by GET from the same path, so those requests are passed over. The
 * result is undefined if nothing was sent.
 */
const lastBody = (path: string) => building.control.requests(path).findLast(({ method }) => method !== 'GET')?.body
const analytics = () => building.received('/analytics/track')
/**
 * The content is just zero bytes; the tests depend on the name, type and size.
 */
const photo = (name: string, size = 10) => ({ name, mimeType: 'image/png', buffer: Buffer.alloc(size) })

/**
 * Starts at the step with the type and stops with the description filled in, so the caller decides
 * when to go on.
 */
async function describeFault(page: Page, summary: string) {
  await field(page, 'Select type').selectOption('IT')
  await field(page, 'Category').selectOption('Printer')
  // Not every place offers a subcategory. `count` doesn't wait, so it reflects the form right
  // after the category was chosen.
  if (await field(page, 'Subcategory').count()) await field(page, 'Subcategory').selectOption('Paper jam')
  await proceed(page)
  await field(page, 'Description').fill(summary)
  await field(page, 'Detailed description').fill('Since noon')
}

/**
 * The last `proceed` already sends the request, because no photo step follows at this property,
 * unlike in the first test.
 */
async function reportAtHarborPoint(page: Page, summary: string) {
  await button(page, 'Begin facility service request').click()
  await field(page, 'Property').selectOption('Harbor Point')
  await field(page, 'Space description').fill('Kitchen')
  await proceed(page)
  await describeFault(page, summary)
  await proceed(page)
}

test('a fault is reported for a coworker with two photos, and a failed send keeps every answer', async () => {
  const page = await building.visit('/', { as: 'ada', viewport: PHONE })
  await button(page, 'Begin facility service request').click()
  await field(page, 'Someone else').check()
  await proceed(page)
  await page.getByText('On behalf of is required.').waitFor()
  // Types without choosing a field, so this also checks that the failed validation moved the focus
  // to the search for a coworker.
  await page.keyboard.type('bo@birch')
  await page.getByRole('option', { name: 'Bo Reed' }).waitFor()
  expect(await axeViolations(page)).toEqual([])
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await field(page, 'Building floor').selectOption('3')
  await proceed(page)
  // This summary makes the send fail: there is no reply rule, and the same request with "Jam"
  // succeeds below.
  await describeFault(page, 'fail')
  await proceed(page)
  // The third file has 2,000,000 bytes and is turned down, while the other two stay.
  await page.locator('#addPhoto').setInputFiles([photo('a.png'), photo('b.png'), photo('broken.png', 2e6)])
  await page.getByText('A photo could not be added.').waitFor()
  await page.getByRole('button', { name: 'Remove photo 2' }).waitFor()
  await proceed(page)
  await page.getByText('Error sending email').waitFor()

  await button(page, 'Return to previous step').click()
  await field(page, 'Description').fill('Jam')
  // The first `proceed` leaves the description and the second one the photo step, without adding
  // the photos again.
  await proceed(page)
  await proceed(page)
  await page.getByText('Your request ID: WO-1001').waitFor()
  // The coworker is sent as JSON text inside the body. For the images, the number is compared but
  // not their content.
  expect(lastBody('/v1/cards/card-work')).toMatchObject({
    onBehalfOf: '{"name":"Bo Reed","email":"bo@birch.test"}',
    floor: '3',
    detailed_description: 'Since noon',
    images: { length: 2 },
  })
})

test('each request shows its own ID; a stalled one can be closed, and a missing response shows a toast', async () => {
  // The fake clock has to be installed before the page loads, so that the app's timers use it and
  // can be fast-forwarded.
  const page = await building.visit('/', { as: 'fay', before: page => page.clock.install() })
  // The second round would fail if the dialog still showed the ID of the first request.
  for (const number of [1001, 1002]) {
    await reportAtHarborPoint(page, 'Jam')
    await page.getByText(`Your request ID: WO-${number}`).waitFor()
  }
  expect(lastBody('/v1/cards/card-work-bay')).toMatchObject({
    space: 'BAY',
    assignment_group: 'GROUP-7',
    detailed_description: 'Space description: Kitchen\nSince noon',
  })

  await page.locator('#work-request-card-success').getByRole('button').click()
  // Holds the PATCH without answering it and hands its route to the test. Other requests to the
  // card, such as loading it, pass through.
  const stalled = new Promise<Route>(
    resolve =>
      void page.route('**/card-work-bay', route =>
        route.request().method() === 'PATCH' ? resolve(route) : route.fallback(),
      ),
  )
  await reportAtHarborPoint(page, 'Jam')
  const route = await stalled
  expect(await button(page, 'Cancel').isDisabled()).toBe(true)
  // While the request is being sent, "Cancel" is disabled; after 25 seconds without a response, it
  // has to work.
  await page.clock.fastForward(25_000)
  await button(page, 'Cancel').click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  // The request ends after its dialog is gone, so the result has to appear as a toast.
  await route.abort()
  await page.getByText('No response from the server').waitFor()
})

test("a request without response counts neither as failed nor as sent, even if the card shows another device's ID", async () => {
  const page = await building.visit('/', { as: 'fay' })
  const content = { workOrderId: 'WO-1001', errorCode: 'NONE' }
  // Each load of the card now reports a finished request with an ID, as if another device had sent
  // it. The page must not take that ID for its own.
  building.control.reply({ path: '/v1/cards/card-work-bay', method: 'GET', merge: { content }, times: 0 })
  await loseResponse(page, '**/card-work-bay')
  await reportAtHarborPoint(page, 'Jam')
  await page.getByText('Your request may have been sent').waitFor()
  expect(await page.getByText('WO-1001').count()).toBe(0)
})

test("the phone's back button closes the open form, and only then quits the app", async () => {
  const page = await building.visit(building.phoneApp(), { as: 'fay', viewport: PHONE })
  // True if the last call that the fake phone recorded after the press was the one that quits the
  // app.
  const quitsOnBack = () =>
    page.evaluate(() => (activeFakePhone!.pressBack(), activeFakePhone!.calls.at(-1)![0] === 'exitApp'))
  await button(page, 'Begin facility service request').click()
  await field(page, 'Property').waitFor()
  expect(await quitsOnBack()).toBe(false)
  // Waits for the form to be gone, or the second press could still meet it.
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await quitsOnBack()).toBe(true)
})

test('the home shortcut and the map popup open the form', async () => {
  const page = await building.visit('/', { as: 'ada' })
  await button(page, 'Begin facility service request').waitFor()
  await page.getByRole('main').getByText('Work Request', { exact: true }).click()
  await button(page, 'Cancel').first().click()
  await page.getByRole('tab', { name: 'Maps' }).click()
  await page.locator('.id-zr-hq-3-1').waitFor()
  // `force` skips Playwright's checks for whether the element is stable and would receive the
  // click.
  await page.locator('.id-zr-hq-3-1').click({ force: true })
  await page.locator('.popup-actions').getByText('Work Request').click()
  await page.getByRole('heading', { name: '1. Requestor information' }).waitFor()
})

test('an anonymous request keeps its input across a status poll, and its text is not tracked', async () => {
  // Tracking is switched on before the visit; without any events, the check that the text isn't
  // tracked would prove nothing.
  building.control.user('hal', { enable_tracking: true, tracking_id: 'birch-demo' })
  const address = '/app/workrequest/d-1'
  const page = await building.visit(address, { as: 'hal', viewport: PHONE, before: page => page.clock.install() })
  await page.getByLabel('Leak').check()
  await page.locator('[name=details]').fill('It drips')
  await page.getByLabel('Submit request anonymously').check()
  // The wait starts together with the clock's jump, so the response of the status poll can't slip
  // by before the test listens for it.
  await Promise.all([page.waitForResponse('**/building/_current/*'), page.clock.fastForward(61_000)])
  expect(await axeViolations(page)).toEqual([])
  // Three sends follow with the same input: one is refused, one loses its response, and one
  // succeeds. The messages differ because only the first failure is certain.
  building.control.reply({ path: '/work_order/', status: 503 })
  await button(page, 'Submit').click()
  await page.getByText('Whoops! An error occurred').waitFor()
  await loseResponse(page, '**/work_order/', 'POST')
  await button(page, 'Submit').click()
  await page.getByText('We don’t know whether this was done.').waitFor()
  await button(page, 'Submit').click()
  await page.getByRole('heading', { name: 'Thanks!' }).waitFor()
  // `toEqual` allows no further fields, so one that names the user would be noticed.
  expect(lastBody('/work_order')).toEqual({ tags: ['leak'], comment: 'It drips', isAnonymous: true, deskId: 'd-1' })
  // First waits for the event to arrive, so that the next check doesn't pass on an empty record.
  await expect.poll(analytics, { timeout: 20_000 }).toContain('"Is Anonymous":true')
  expect(analytics()).not.toContain('It drips')
  await button(page, 'Continue').click()
  expect(await page.locator('[name=details]').inputValue()).toBe('')
})

test('a failed lookup shows an error, and is retried when its step is entered again', async () => {
  // Two failures are needed: opening the form already starts a lookup, and entering its step
  // repeats it. The next entry gets the normal response.
  building.control.reply({ path: '/work_request_data/*', status: 500, times: 2 })
  const page = await building.visit('/', { as: 'fay' })
  const firstFailure = page.waitForResponse('**/work_request_data/**')
  await button(page, 'Begin facility service request').click()
  // Waits for the whole response, so the first lookup is no longer pending when its step is
  // entered.
  await (await firstFailure).finished()
  await field(page, 'Property').selectOption('Harbor Point')
  await proceed(page)
  await page.getByText('Unknown error').waitFor()
  await button(page, 'Return to previous step').click()
  await proceed(page)
  await field(page, 'Select type').selectOption('IT')
  expect(await page.getByText('Unknown error').count()).toBe(0)
})

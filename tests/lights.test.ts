/*
 * Operates the lighting screen on a phone and compares what it shows with the commands that the
 * server receives. A held reply makes the state between a click and its answer observable.
 * `building.control.advance` moves the simulated building on, so the shades can travel without a
 * real wait.
 */
import { expect, test } from 'vitest'
import { PHONE, useBuilding } from './visit'

const building = useBuilding()

test('light and shade controls update immediately, roll back on errors and then show the server’s state', async () => {
  const page = await building.visit('/app/lighting', { as: 'ada', viewport: PHONE })
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const pressed = () => page.locator('[aria-pressed=true]').allInnerTexts()
  await expect.poll(pressed).toEqual(['Medium'])

  // The 503 is sent only when `sendError` is called. Until then Low must already be shown as
  // pressed, and afterwards Medium again.
  const sendError = building.hold({ path: '/v1/lights/*/set_light_level', status: 503 })
  await button('low').click()
  expect(await pressed()).toEqual(['Low'])
  sendError()
  await page.getByText('Your request encountered an error.').waitFor()
  expect(await pressed()).toEqual(['Medium'])

  await button('low').click()
  await page.getByText(/Ada M. changed the lights to .* for 1 hour/).waitFor()
  await page.getByText('Your request encountered an error.').waitFor({ state: 'hidden' })
  expect(await pressed()).toEqual(['Low'])

  const shade = page.getByRole('meter', { name: 'Shades' })
  const level = async () => Number(await shade.getAttribute('aria-valuenow'))
  await button('long down').click()
  await expect.poll(level).toBeGreaterThan(40)
  await button('long down').click()
  await expect.poll(() => button('long up').getAttribute('aria-disabled')).toBeNull()
  building.control.advance(60_000)
  await button('long up').click()
  building.control.advance(60_000)
  await expect.poll(level).toBe(0)
  const sent = building.control.requests('*/send_shade_command')
  // The second click on "long down" is expected to go out as `SHORT_DOWN`, so the command does not
  // simply follow from the button's name.
  expect(sent.map(({ body }) => body)).toEqual(['LONG_DOWN', 'SHORT_DOWN', 'LONG_UP'].map(command => ({ command })))

  building.control.place('ada', null)
  await button('medium').click()
  await page.getByText('Light controls not available in this location').waitFor()
})

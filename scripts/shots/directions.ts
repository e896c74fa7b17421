/*
 * Shoots the directions page at five stages. Each entry of `steps` gives a shot its name and its
 * action, so `campus` becomes `directions-campus`; `show` opens the page and runs the action. The
 * actions end by waiting for a text or heading of the stage they reach, so the picture isn't taken
 * too early.
 */
import type { Page } from 'playwright'
import type { Shot } from '../shot'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click()
const destination = (page: Page) => page.getByRole('textbox', { name: 'To', exact: true })

/**
 * The typed text only brings up suggestions; pressing the one named Oak 5 chooses the destination.
 */
async function showRoute(page: Page) {
  await destination(page).fill('Oak 5')
  await press(page, 'Oak 5')
  await page.getByText('Start Directions').waitFor()
}

const steps: Record<string, (page: Page) => Promise<unknown>> = {
  choosing: async page => {
    await destination(page).click()
    await page.getByRole('heading', { name: 'My Locations' }).waitFor()
  },
  overview: showRoute,
  steps: async page => {
    await showRoute(page)
    await press(page, 'Start Directions')
    await press(page, 'Next')
    await page.getByText('Arrived').waitFor()
  },
  campus: async page => {
    await destination(page).click()
    await page.getByText('Buildings', { exact: true }).click()
    await press(page, 'Birch Works')
    await page.locator('.hit-floor button').first().click()
    await page.locator('.hit-location button').first().click()
    await page.getByText('Start Directions').waitFor()
  },
  exit: async page => {
    // Pressed in turn: `press` waits for its button, which may appear only after the press before.
    for (const name of ['Emergency Exit', 'Start Directions', 'Next']) await press(page, name)
    await page.getByText('EVAC').waitFor()
  },
}

export const shots: Shot[] = Object.entries(steps).map(([name, act]) => ({
  name: `directions-${name}`,
  user: 'ada',
  now: '2026-12-21T09:10:00Z',
  async show(page, { url }) {
    await page.goto(`${url}/app/location/directions`, { waitUntil: 'networkidle' })
    await act(page)
  },
}))

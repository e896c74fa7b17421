/*
 * Shoots the map with its menus, dates and coworker filter in use. `onMap` opens the map for Ada
 * at a fixed time, waits for the network to rest and runs the steps it is given. These find
 * buttons by their labels.
 */
import type { Page } from 'playwright'
import type { Shot } from '../shot'

/** A Monday morning in Berlin. */
const NOW = '2026-12-21T08:10:00Z'

/**
 * `exact` holds for strings only; a pattern matches as written. More than one match makes the
 * click fail.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()

const onMap = (name: string, act: (page: Page) => Promise<unknown>): Shot => ({
  name: `map-controls-${name}`,
  user: 'ada',
  now: NOW,
  async show(page, { url }) {
    await page.goto(`${url}/app/location`, { waitUntil: 'networkidle' })
    await act(page)
  },
})

async function tickCoworkers(page: Page) {
  // The label includes a count, so this finds the button only while that is 0.
  await press(page, 'Coworkers 0')
  // Counted from zero: the first, second and fourth checkbox.
  for (const row of [0, 1, 3]) await page.getByRole('checkbox').nth(row).check()
}

export const shots: Shot[] = [
  onMap('legend', async page => {
    await press(page, 'Toggle Map Menu')
    await press(page, 'Show Legend')
  }),
  onMap('neighborhoods', async page => {
    for (const name of ['Toggle Map Menu', 'Neighborhoods', 'Choose neighborhoods']) await press(page, name)
  }),
  onMap('day', async page => {
    await press(page, /^Today/)
    await page.getByRole('grid').waitFor()
  }),
  onMap('hours', async page => {
    await press(page, /^Today/)
    await press(page, /December 22/)
    await press(page, /^from/)
    await page.getByRole('listbox').waitFor()
  }),
  onMap('coworkers', tickCoworkers),
  onMap('summary', async page => {
    await tickCoworkers(page)
    await press(page, 'Confirm selection')
    await press(page, 'View availability')
    await page.locator('.summary-chip').waitFor()
  }),
]

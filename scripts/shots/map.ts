import type { Page } from 'playwright'
import type { Shot, ShotContext } from '../shot'

/** A Monday morning in Berlin. */
const NOW = '2026-12-21T09:10:00Z'

async function openMap(page: Page, { url, control }: ShotContext) {
  control.setTime(NOW)
  await page.clock.setSystemTime(NOW)
  await page.goto(`${url}/app/location`, { waitUntil: 'networkidle' })
  await page.locator('.auralo-map__desks .place--free').first().waitFor()
}

export const shots: Shot[] = [{ name: 'map', user: 'ada', show: openMap }]

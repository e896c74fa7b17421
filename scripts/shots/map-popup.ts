import type { Page } from 'playwright'
import { pageShot, type Shot, type ShotContext } from '../shot'

/** A Monday morning in Berlin. */
const NOW = '2026-12-21T09:10:00Z'

const openPlace = (selector: string) => async (page: Page, { url, control }: ShotContext) => {
  control.setTime(NOW)
  control.book('bo', 'd-hq-3-2', '2026-12-21T12:00:00Z', '2026-12-21T14:00:00Z')
  await page.clock.setSystemTime(NOW)
  await page.goto(`${url}/app/location`, { waitUntil: 'networkidle' })
  await page.locator(selector).first().click({ force: true })
  await page.locator('.popup-actions').waitFor()
  await page.locator('.leaflet-pan-anim').waitFor({ state: 'detached' })
}

export const shots: Shot[] = [
  { name: 'map-popup-desk', user: 'ada', show: openPlace('.id-d-hq-3-2') },
  { name: 'map-popup-room', user: 'ada', show: openPlace('.id-zr-hq-3-2') },
  pageShot('map-popup-amenity-page', '/app/amenities/a-hq-3-1'),
]

/*
 * Shoots the map on a desktop with Ada placed on it and a room's popup open, in a viewport of its
 * own size.
 */
import { tapPlace } from '../../tests/floor-plan'
import type { Shot } from '../shot'

/** The README's picture. Copy it to docs/screenshot.png when the map's look changes. */
export const shots: Shot[] = [
  {
    name: 'readme',
    on: ['desktop'],
    user: 'ada',
    now: '2026-12-21T09:10:00Z',
    browser: { viewport: { width: 1440, height: 960 }, timezoneId: 'Europe/Berlin' },
    async show(page, { url, control }) {
      control.place('ada', 'za-hq-3-6', { x: 1900, y: 1100 })
      await page.goto(`${url}/app/location`)
      // A free desk on the map is the sign that its places are drawn and can be tapped.
      await page.locator('.auralo-map__desks .place--free').first().waitFor()
      await tapPlace(page.locator('.id-zr-hq-3-7').first())
      await page.locator('.location-popup[aria-busy=false]').waitFor()
    },
  },
]

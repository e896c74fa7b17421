/*
 * Shoots the kiosk's map with a room's popup open, once in landscape and once in portrait, where
 * `browser` swaps the width and height of the `kiosk` viewport.
 */
import { tapPlace } from '../../tests/floor-plan'
import type { Shot } from '../shot'

const kioskShot = (name: string, user: string, zoom: number, roomId: string, browser: Shot['browser'] = {}): Shot => ({
  name,
  on: ['kiosk'],
  user,
  now: '2027-01-14T09:10:00+01:00',
  browser: { timezoneId: 'Europe/Berlin', ...browser },
  async show(page, { url }) {
    await page.goto(`${url}/kiosk?zoom=${zoom}`, { waitUntil: 'networkidle' })
    await tapPlace(page.locator(`.id-${roomId}`).first())
    // The popup can be marked as busy; the picture waits until it isn't.
    await page.locator('.location-popup[aria-busy=false]').waitFor()
  },
})

export const shots: Shot[] = [
  kioskShot('kiosk-landscape', 'kiosk', 1.5, 'zr-hq-1-4'),
  kioskShot('kiosk-portrait', 'tower', 1.25, 'zr-tower-1-3', { viewport: { width: 1080, height: 1920 } }),
]

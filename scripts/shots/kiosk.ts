import { tapPlace } from '../../tests/floor-plan'
import type { Shot } from '../shot'

const kioskShot = (name: string, zoom: number, browser: Shot['browser'] = {}): Shot => ({
  name,
  on: ['kiosk'],
  user: 'kiosk',
  now: '2027-01-14T09:10:00+01:00',
  browser,
  async show(page, { url }) {
    await page.goto(`${url}/kiosk?zoom=${zoom}`, { waitUntil: 'networkidle' })
    await tapPlace(page.locator('.id-zr-hq-1-4').first())
    await page.locator('.location-popup[aria-busy=false]').waitFor()
  },
})

export const shots: Shot[] = [
  kioskShot('kiosk-landscape', 1.5),
  kioskShot('kiosk-portrait', 1, { viewport: { width: 1080, height: 1920 } }),
]

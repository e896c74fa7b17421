/*
 * Shoots an amenity's page and the popups of a room and a desk, dragging the map first so that
 * they lie in view.
 */
import { pageShot, type Shot } from '../shot'

const placeShot = (name: string, id: string): Shot => ({
  name,
  user: 'ada',
  now: '2026-12-21T09:10:00Z',
  async show(page, { url, control }) {
    // Starts 2 hours 50 minutes after `now`, so the desk has a booking ahead rather than a running
    // one.
    control.book('bo', 'd-hq-3-2', '2026-12-21T12:00:00Z', '2026-12-21T14:00:00Z')
    await page.goto(`${url}/app/location`, { waitUntil: 'networkidle' })
    await page.locator('.auralo-map__desks .place--free').first().waitFor()
    // Brings the northern desks into view.
    await page.mouse.move(350, 420)
    await page.mouse.down()
    await page.mouse.move(350, 580, { steps: 5 })
    await page.waitForTimeout(200)
    await page.mouse.up()
    // `force` clicks even where another element covers the place.
    await page.locator(`.id-${id}`).click({ force: true })
    await page.locator('.popup-actions').waitFor()
  },
})

export const shots: Shot[] = [
  pageShot('map-popup-amenity-page', '/app/amenities/a-hq-3-1'),
  placeShot('map-popup-room', 'zr-hq-3-2'),
  placeShot('map-popup-desk', 'd-hq-3-2'),
]

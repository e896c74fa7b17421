/*
 * Drives the floor map in a real browser against a demo building, and checks what a user sees
 * together with the zone changes that the server receives. Most tests open the map through a
 * shared helper that fixes the time and waits for a desk to be drawn; the QR code tests enter
 * through a deep link instead. Taps and positions are given in plan coordinates and converted to
 * screen pixels, so they hold at any zoom. Replies are held back, refused or delayed through the
 * building's controls, which must be set up before the action that triggers the request.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { showFloor, tapFloor, tapPlace, toScreen } from './floor-plan'
import { axeViolations, PHONE, useBuilding } from './visit'

const building = useBuilding()
const NOW = '2026-12-21T09:00:00Z'
/** Empty points in two neighbouring air zones, near Ada's location. */
const WEST_ZONE = { x: 500, y: 700 }
const EAST_ZONE = { x: 1150, y: 700 }

/**
 * Sets the server's and the browser's clock to the same moment, so that both agree on which desks
 * are free. The options are spread last, so a caller's own "before" replaces the default one and
 * has to set the browser's time itself. The wait is for a free desk in the DOM, which shows that
 * the desk data has arrived.
 */
async function openMap(address = '/app/location', options: Parameters<typeof building.visit>[1] = {}) {
  building.control.setTime(NOW)
  const page = await building.visit(address, { as: 'ada', before: page => page.clock.setSystemTime(NOW), ...options })
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  return page
}

/**
 * Reads the request log afresh on each call, so the result grows during a test: index 1 is the
 * second move.
 */
const zoneChanges = () => building.control.requests('/building/*/zone/*').filter(({ method }) => method === 'POST')
const pin = (page: Page) => page.locator('.location-marker')
const deskOn = (page: Page, floor: string) => page.locator(`[class*="id-d-hq-${floor}-"]`).first()

test('a tap moves the user and opens the popup, the next tap only closes it, and the pin can be dragged', async () => {
  const page = await openMap()
  await pin(page).waitFor()
  await tapFloor(page, EAST_ZONE)
  await page.locator('.location-marker--confirm').waitFor()
  // A precision of -1 accepts a difference below 10 / 2 = 5, so x may lie between 1145 and 1155.
  // Matching against an array also fixes its length, which proves that the tap sent one change.
  expect(zoneChanges()).toMatchObject([
    { body: { coord_x: expect.closeTo(EAST_ZONE.x, -1) as number, coordsGenerated: false } },
  ])
  expect(await axeViolations(page)).toEqual([])

  await tapFloor(page, { x: 200, y: 1300 })
  await page.locator('.location-marker--default').waitFor()
  expect(zoneChanges()).toHaveLength(1)

  // The target is converted to pixels before the mouse goes down, as the drag itself needs screen
  // coordinates. Moving in five steps sends intermediate mouse events, as a real drag does.
  const target = await toScreen(page, WEST_ZONE)
  await pin(page).hover()
  await page.mouse.down()
  await page.mouse.move(target.x, target.y, { steps: 5 })
  await page.mouse.up()
  await page.locator('.location-marker--confirm').waitFor()
  expect(zoneChanges()[1]?.path).toContain('za-hq-3-1')
})

test('a desk updates when another user books it, and stays aligned with the plan at every zoom', async () => {
  const page = await openMap()
  await page.locator('.id-d-hq-3-2.place--free').waitFor({ state: 'attached' })
  // The booking is made on the server, without a reload or any action on the page, so the class
  // can change only through an update that reaches the open map.
  building.control.book('bo', 'd-hq-3-2', NOW, '2026-12-21T23:00:00Z')
  await page.locator('.id-d-hq-3-2.place--busy').waitFor({ state: 'attached' })

  // Compares the SVG layer's origin and scale with those of a tile, whose URL holds its zoom, column and row.
  const offset = async () => {
    // A tile covers 512 plan units at zoom 3, and twice as many for each level below. For a source
    // ending in 2_1_0.png the zoom is 2, the column 1 and the row 0; the size is 512 * 2 = 1024,
    // so the tile's corner belongs at plan point (1024, 0).
    const tile = page.locator('.leaflet-tile').last()
    const [zoom, column, row] = /(\d+)_(\d+)_(\d+)\.png/
      .exec((await tile.getAttribute('src'))!)!
      .slice(1)
      .map(Number)
    const size = 512 * 2 ** (3 - zoom!)
    const [box, corner] = await Promise.all([tile.boundingBox(), toScreen(page, { x: column! * size, y: row! * size })])
    return Math.hypot(box!.x - corner.x, box!.y - corner.y)
  }
  // Three steps in and one out cover both directions and end two levels above the start.
  for (const name of ['Zoom in', 'Zoom in', 'Zoom in', 'Zoom out']) {
    const before = await toScreen(page, { x: 0, y: 0 })
    await page.getByRole('button', { name }).click()
    // The plan's origin has to move first. Without this wait, the next one could succeed before
    // the zoom animation has even begun, and the offset would be measured too early.
    await expect.poll(() => toScreen(page, { x: 0, y: 0 })).not.toEqual(before)
    await page.locator('.leaflet-zoom-anim').waitFor({ state: 'detached' })
    // Polled because tiles may still be swapped after the animation. Less than 1.5 pixels of
    // distance counts as aligned.
    await expect.poll(offset).toBeLessThan(1.5)
  }
})

test('a failed move shows an error and resets drawer and pin; a second tap closes a room’s drawer', async () => {
  const page = await openMap('/app/location', { viewport: PHONE })
  const [room, ring] = [page.locator('.id-zr-hq-3-2'), page.locator('.selection-ring')]
  // The move's reply waits until refuse() is called. This leaves time to see that the ring appears
  // before the server has answered, and then that the refusal takes it away.
  const refuse = building.hold({ method: 'POST', path: '/building/hq/zone/*', status: 500 })
  await tapPlace(room)
  await ring.waitFor()
  refuse()
  await page.getByText('Uh oh! Auralo could not confirm your new location.').waitFor()
  expect(await ring.count()).toBe(0)
  await page.locator('.location-marker--default').waitFor()
  await page.getByRole('button', { name: 'OK', exact: true }).click()

  await tapPlace(room)
  await page.locator('.location-marker--confirm').waitFor()
  // The map pans after the first tap. The second tap must wait until the room has stopped moving,
  // or it could land beside it.
  await page.locator('.leaflet-pan-anim').waitFor({ state: 'detached' })
  await tapPlace(room)
  await ring.waitFor({ state: 'detached' })
})

test('another floor shows only its own content, and reopening the map shows the user’s floor', async () => {
  // Held before the page opens, so the request for floor 3 is still pending when the test switches
  // to floor 5.
  const failLate = building.hold({ path: '/building/hq/floor/3/neighborhoods/', status: 500 })
  const page = await openMap('/app/location', {
    before: async page => {
      await page.clock.setSystemTime(NOW)
      // Aborting the printer icon checks that an image which fails to load is removed, while other
      // amenities stay on the map.
      await page.route('**/img/amenities/printer*', route => route.abort())
    },
  })
  await showFloor(page, 'b-hq', 'fhq5')
  await deskOn(page, '5').waitFor({ state: 'attached' })
  failLate()
  // Waits until the late failure has really been answered. The zero counts below would prove
  // nothing if they were taken before it.
  await expect.poll(() => building.control.requests('/building/hq/floor/3/neighborhoods/')[0]?.status).toBe(500)
  await expect.poll(() => page.locator('image[href*=printer]').count()).toBe(0)
  expect(await page.locator('.auralo-map__amenity').count()).toBeGreaterThan(0)
  expect(await page.locator('[class*="-hq-3-"], .location-marker, #neighborhoodRequestFailed').count()).toBe(0)

  // This time the same failure concerns the floor that is being shown, so its error must appear,
  // and the pin must still be drawn.
  building.control.reply({ path: '/building/hq/floor/3/neighborhoods/', status: 500 })
  await page.getByRole('tab', { name: 'Home' }).click()
  await page.getByRole('tab', { name: 'Maps' }).click()
  await pin(page).waitFor()
  await page.getByText('Error loading floor data.').first().waitFor()
  // Looking at another floor and coming back must not move the user.
  expect(zoneChanges()).toEqual([])
})

test('"My Workspace" on the home page opens the map at that very desk', async () => {
  const page = await openMap()
  await page.getByRole('tab', { name: 'Home' }).click()
  await page.getByRole('link', { name: 'My Workspace' }).click()
  await page.locator('.auralo-map__desk--selected').waitFor()
  expect(zoneChanges()).toMatchObject([{ body: { coordsGenerated: false } }])
})

test.each([
  ['another floor', 'fhq5', 'za-hq-5-'],
  ['the user’s own floor', 'fhq3', 'za-hq-3-'],
  ['another building', 'fworks2', 'za-works-2-'],
])('the link of a QR code on %s opens the map there and moves the user', async (_, floorId, zone) => {
  // The last part of the address is the point as x_y, here x 1150 and y 700, and it must reach the
  // server unchanged.
  const page = await building.visit(`/app/maps/floor/${floorId}/~1150_700`, { as: 'ada' })
  await page.locator('.location-marker--confirm').waitFor()
  expect(new URL(page.url()).pathname).toBe('/app/location')
  expect(zoneChanges()).toMatchObject([
    { path: expect.stringContaining(zone) as string, body: { coord_x: 1150, coord_y: 700 } },
  ])
})

test('the link of a QR code goes on after the user has opened and closed the search', async () => {
  // Holding the building lookup keeps the link unfinished while the search opens and adds q=1 to
  // the address. The move must still follow once the reply is in and Escape has closed the search.
  const sendBuilding = building.hold({ path: '/floor/fworks2/building/' })
  const page = await building.visit('/app/maps/floor/fworks2/~1150_700', { as: 'ada' })
  await page.locator('#auralo-search-input').click()
  await page.waitForURL(/q=1/)
  sendBuilding()
  await page.keyboard.press('Escape')
  await page.locator('.location-marker--confirm').waitFor()
  expect(zoneChanges()).toMatchObject([{ path: expect.stringContaining('za-works-2-') as string }])
})

test('the link of a QR code on an unknown floor redirects home and shows an error', async () => {
  const page = await building.visit('/app/maps/floor/fhq99/~1_1', { as: 'ada' })
  await page.locator('#qrDeepLinkFailed').waitFor()
  await page.waitForURL('**/app/home')
})

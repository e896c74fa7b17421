/*
 * Taps desks, rooms, amenities and bare floor on the map and checks the details that open, as a
 * popup on large screens and as a drawer on phones. `openMap` sets the server and the browser to
 * the same time and waits for the desks, after which `tapPlace` and `tapFloor` select something
 * and `action` finds a button in the dialog. Several tests measure bounding boxes, because the
 * details must neither cover the selected place nor leave the map. Others change bookings or hold
 * replies while the details are open or closing.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { tapFloor, tapPlace } from './floor-plan'
import { axeViolations, PHONE, useBuilding } from './visit'

const building = useBuilding()
const NOW = '2026-12-21T09:00:00Z'

/**
 * A caller's options replace the defaults, for example the viewport that decides between popup and
 * drawer.
 */
async function openMap(options: Parameters<typeof building.visit>[1] = {}) {
  building.control.setTime(NOW)
  const page = await building.visit('/app/location', {
    as: 'ada',
    before: page => page.clock.setSystemTime(NOW),
    ...options,
  })
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  return page
}
/**
 * Searching inside the dialog keeps buttons of the same name elsewhere on the page out, and
 * `exact` rules out partial matches. It works for the drawer as well as for the popup.
 */
const action = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true })

test('the popup saves and removes a favourite and the workspace', async () => {
  const page = await openMap()
  await tapFloor(page, { x: 1150, y: 700 })
  await action(page, 'Save as a Favorite').click()
  await page.locator('#favoriteAddConfirmToast').getByText('is saved as a Favorite').waitFor()
  expect(await action(page, 'Remove My Workspace').count()).toBe(0)
  await page.getByRole('button', { name: 'My Locations' }).focus()
  await action(page, 'Remove as Favorite').press('Enter')
  await action(page, 'Save as a Favorite').waitFor()
  await page.locator('#favoriteAddConfirmToast').press('Escape')
  await page.locator('#favoriteAddConfirmToast').waitFor({ state: 'detached' })

  await action(page, 'Update My Workspace').press('Enter')
  await action(page, 'Remove My Workspace').press('Enter')
  await action(page, 'Remove My Workspace').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'My Locations' }).click()
  await page.waitForURL(/[?&]q=/)
})

test('the drawer shows a desk’s day live, is swiped away in two steps, and opens again', async () => {
  const page = await openMap({ viewport: PHONE })
  const [desk, drawer] = [page.locator('.id-d-hq-3-74'), page.locator('.map-drawer')]
  // The listener has to be in place before the first tap, or the transitions of the opening drawer
  // would be missed. The code is a string, so the type checker does not ask for a declaration of
  // `transitions`.
  await page.evaluate(`{
    globalThis.transitions = []
    addEventListener('transitionrun', ({ propertyName }) => transitions.push(propertyName))
  }`)
  await tapPlace(desk)
  await action(page, 'Save as a Favorite').waitFor()
  expect(await page.evaluate('transitions'), 'transitions despite reduced motion').toEqual([])
  // The booking is made while the drawer is open, so its text must change without another tap.
  // 12:00 to 14:00 UTC is 1 to 3 PM in Berlin.
  building.control.book('bo', 'd-hq-3-74', '2026-12-21T12:00:00Z', '2026-12-21T14:00:00Z')
  await drawer.getByText(/^Busy from 1:00\sPM to 3:00\sPM$/).waitFor({ state: 'attached' })
  await drawer.getByText('Others who have booked here today').waitFor()
  expect(await axeViolations(page)).toEqual([])

  // Hovering puts the pointer on the heading, where the drag begins. The 30 steps produce a series
  // of move events as a finger would, and the end point stays one pixel inside the viewport.
  async function swipeDown() {
    await drawer.getByRole('heading').hover()
    await page.mouse.down()
    await page.mouse.move(PHONE.width / 2, PHONE.height - 1, { steps: 30 })
    await page.mouse.up()
  }
  await swipeDown()
  // The first swipe only shrinks the drawer to 144 pixels. The second one closes it and must also
  // remove the ring around the desk.
  await expect.poll(async () => (await drawer.boundingBox())?.height).toBe(144)
  await swipeDown()
  await drawer.waitFor({ state: 'detached' })
  expect(await page.locator('.selection-ring').count()).toBe(0)

  await tapPlace(desk)
  await page.locator('.map-drawer:focus').waitFor()
  await tapPlace(page.locator('.id-d-hq-3-76'))
  // Focus has to be in the drawer again after another desk replaces its content, so that Escape
  // reaches it.
  await page.locator('.map-drawer:focus').getByText('3.076').waitFor()
  await page.keyboard.press('Escape')
  await drawer.waitFor({ state: 'detached' })

  await tapPlace(desk)
  await drawer.getByRole('link', { name: 'Desk Booking' }).press('Enter')
  await page.waitForURL('**/app/desks/fhq3/d-hq-3-74/book*')
})

test('a desk that is opened from the long home page is panned out from under its drawer', async () => {
  building.control.reset({ now: NOW })
  building.control.checkIn('r-bo-1', { isModalShown: true })
  // Motion is allowed here, so the map may still be moving when the drawer appears.
  const page = await building.visit('/', {
    as: 'bo',
    viewport: PHONE,
    reducedMotion: 'no-preference',
    before: page => page.clock.setSystemTime(NOW),
  })
  await page.getByRole('group', { name: 'Scheduled Desk Bookings' }).locator('.booking-card__location').first().click()
  // The home page is longer than the screen. The map must fit the screen and not take over the
  // height of that page.
  expect(await page.locator('.auralo-map').evaluate(map => map.clientHeight)).toBeLessThan(PHONE.height)
  await page.getByText('Directions to here').waitFor()
  // Gives the distance from the lower edge of the ring to the top of the drawer. With a ring at
  // 300 that is 40 high and a drawer at 400, the gap is 60; a negative value means that the drawer
  // covers part of the desk.
  const getGap = async () => {
    const [ring, drawer] = await Promise.all(
      ['.selection-ring', '.map-drawer'].map(selector => page.locator(selector).first().boundingBox()),
    )
    return drawer!.y - ring!.y - ring!.height
  }
  await expect.poll(getGap).toBeGreaterThan(0)
})

test('the pin does not show a booker’s name that arrives after the popup has closed', async () => {
  const page = await openMap({ viewport: { width: 1280, height: 1200 } })
  building.control.book('bo', 'd-hq-3-74', NOW, '2026-12-21T23:00:00Z')
  await page.locator('.id-d-hq-3-74.place--busy').waitFor({ state: 'attached' })
  // The reply is held until the popup has been closed, which creates the late arrival that this
  // test is about.
  const respond = building.hold({ path: '/users/*/workspace-shared/', body: { workspaceShared: true } })
  // The wait is set up before the tap that triggers the request, and it is awaited only at the
  // end.
  const request = page.waitForRequest('**/workspace-shared/')
  await tapPlace(page.locator('.id-d-hq-3-74'))
  await page.getByRole('dialog').press('Escape')
  respond()
  // Waits until the body has arrived completely. Checking the marker earlier could pass merely
  // because the name was still on its way.
  await (await (await request).response())!.finished()
  await tapFloor(page, { x: 1150, y: 700 })
  await action(page, 'Save as a Favorite').waitFor()
  expect(await page.locator('.location-marker').innerText()).toBe('')
})

test('a popup that is taller than the map scrolls, and stays clear of the emergency button', async () => {
  const page = await openMap({ viewport: { width: 1280, height: 700 } })
  await tapPlace(page.locator('.id-zr-hq-3-1'))
  await action(page, 'Save as a Favorite').waitFor()
  // Returns the smaller of two distances: from the popup's bottom to the map's bottom, and from
  // the button's right edge to the popup's left edge. With 40 and -5 the result is -5, so a
  // positive value proves both conditions at once.
  const getRoomToSpare = async () => {
    const [popup, map, exit] = await Promise.all(
      ['.map-popup', '.auralo-map', '.emergency-exit-button'].map(selector => page.locator(selector).boundingBox()),
    )
    return Math.min(map!.y + map!.height - popup!.y - popup!.height, popup!.x - exit!.x - exit!.width)
  }
  await expect.poll(getRoomToSpare, { timeout: 10_000 }).toBeGreaterThan(0)
})

test('the popup of a desk at the plan’s edge is panned into view', async () => {
  building.control.reset({ now: NOW })
  building.control.checkIn('r-bo-1', { isModalShown: true })
  const page = await building.visit('/app/desk-bookings', { as: 'bo', before: page => page.clock.setSystemTime(NOW) })
  await page
    .locator('main')
    .getByRole('button', { name: /Floor 5/ })
    .first()
    .click()
  await page.locator('.popup-actions').waitFor()
  const bottomOf = (selector: string) => page.locator(selector).evaluate(box => box.getBoundingClientRect().bottom)
  // The map's lower edge is measured once, before polling starts, while the popup is measured
  // again on each attempt as the map pans.
  await expect.poll(() => bottomOf('.map-popup')).toBeLessThan(await bottomOf('.auralo-map'))
})

test('"Booking Details" opens the user’s booking of a desk by the hour, also after its first hour', async () => {
  building.control.place('ada', 'za-works-2-2')
  // The booking began at 07:00 UTC and the page opens at 09:00, so its first hour has passed but
  // the booking is still running.
  building.control.book('ada', 'd-works-2-2', '2026-12-21T07:00:00Z', '2026-12-21T19:00:00Z')
  const page = await openMap()
  await tapPlace(page.locator('.id-d-works-2-2').first())
  await page.getByRole('link', { name: 'Booking Details' }).click()
  await page.waitForURL(/bookingId=/)
})

test('an amenity’s popup leads to its page', async () => {
  const page = await openMap()
  await tapFloor(page, { x: 955, y: 960 })
  await page.getByRole('link', { name: 'More Info' }).click()
  await page.getByRole('img', { name: 'image of amenity' }).waitFor()
  expect(await axeViolations(page)).toEqual([])
})

test('the amenity page drops unsafe URLs, and redirects home if the amenity fails to load', async () => {
  const url = 'javascript:alert(1)'
  // The same URL is used for a link and for the preview below, so both places where the page could
  // output it are covered.
  const links = [
    { title: 'Unsafe', url },
    { title: 'Menu', url: 'https://example.org/menu' },
  ]
  const body = { id: 'a', visname: 'Coffee', coords: {}, kind: {}, links, customContentPreviewUrl: url }
  building.control.reply({ path: '/v1/amenities/a', body })
  const page = await building.visit('/app/amenities/a', { as: 'ada' })
  // The valid link shows that the list has been rendered. On a page that is still empty, the count
  // of 0 below would prove nothing.
  await page.getByRole('link', { name: 'Menu' }).waitFor()
  expect(await page.locator('[href^=javascript], iframe').count()).toBe(0)

  // The longer id has no prepared reply, so loading this amenity fails. The error must be shown
  // before the redirect.
  await page.goto(`${page.url()}-unknown`)
  await page.locator('#genericError').waitFor()
  await page.waitForURL('**/app/home')
})

test('"Set My Workspace" explains the map only the first time', async () => {
  // The other introductions are marked as seen, so they cannot cover the one under test.
  building.control.user('fay', {
    properties: { saw_map_menu_intro: true, saw_map_refresh_intro_jan_2018: true, saw_coworkers_modal_2019: true },
  })
  const page = await building.visit('/app/home', { as: 'fay' })
  const link = page.getByRole('link', { name: 'Set My Workspace' })
  await link.click()
  await page.getByRole('button', { name: 'Got it!' }).click()
  await page.getByRole('tab', { name: 'Home' }).click()
  await link.click()
  // The floor plan has to be there first, since the introduction would also be absent from a page
  // that is still loading.
  await page.getByRole('group', { name: 'Floor plan' }).waitFor()
  expect(await page.locator('.set-desk-intro').count()).toBe(0)
  expect(building.control.requests('/user_properties/').map(({ body }) => body)).toContainEqual({
    saw_set_my_desk_intro_oct_2019: true,
  })
})

/*
 * Tests indoor positioning in the phone app, from the permission prompts to the blue dot, with a
 * fake phone in place of the device. A test scripts the phone's answers, waits until the app has
 * started a scan with the building's provider, and then sends position reports as that provider
 * would. Reports are given as plan points, converted to latitude and longitude, and must come back
 * as a dot at the same plan point. A report should follow the start of the scan, which is why most
 * tests wait for it first.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { locations } from '../demo/seed/locations'
import type { PositioningProvider } from '../src/base/phone'
import type { Id, XY } from '../src/base/records/common'
import type { PhoneScript } from '../src/startup/phone/fake-phone'
import { toScreen } from './floor-plan'
import { answerPrompt, axeViolations, PHONE, useBuilding } from './visit'

const building = useBuilding()

const CORRIDOR = { x: 1000, y: 1200 }
/**
 * Location access is already granted on this phone, so tests that use it skip the location prompt.
 */
const GRANTED: PhoneScript = { device: { platform: 'Android' }, switches: { locationPermission: 'always' } }

const openMap = (as: string, phoneScript: PhoneScript = {}) =>
  building.visit(`${building.phoneApp()}/#/app/location`, {
    as,
    viewport: PHONE,
    phoneScript,
    showsPermissionPrompts: true,
  })
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const dot = (page: Page) => page.locator('.blue-dot-marker')
/**
 * Returns a function, so that it can be polled or called once. Names ending in "Locator" are kept
 * with their first argument, so an empty list means that no scan was started.
 */
const locatorCalls = (page: Page) => () =>
  page.evaluate(() => activeFakePhone?.calls.filter(([name]) => name.endsWith('Locator')).map(call => call.slice(0, 2)))
/**
 * The whole list is compared, so a second start or a different provider fails as well.
 */
const expectScan = (page: Page, provider: PositioningProvider) =>
  expect.poll(locatorCalls(page), { timeout: 20_000 }).toEqual([['startLocator', provider]])

/** Sends an accurate report in the provider's own format. */
function report(page: Page, provider: PositioningProvider, floorId: Id, { x, y }: XY) {
  const floor = locations.flatMap(({ floors }) => floors).find(({ id }) => id === floorId)!
  // The floor stores a linear map from plan to globe: one vector per unit of x, one per unit of y,
  // and the origin. For the point (1000, 1200) the latitude is 1000 * byX[0] + 1200 * byY[0] +
  // origin[0]; index 1 gives the longitude in the same way.
  const [byX, byY, origin] = floor.pixelToLatLng!
  const [latitude, longitude] = [0, 1].map(axis => x * byX![axis]! + y * byY![axis]! + origin![axis]!)
  const level = floor.indoor_position_level_id
  // Providers name the level and the accuracy differently. Only the entry of the given provider is
  // added to the report.
  const fields = {
    INFSOFT: { level, accuracyInMeters: -1 },
    SIGNIFY: { floorLevel: level, accuracyLevel: 'HIGH' },
    POINTR: { level, type: 3 },
  }[provider]
  const fix = { latitude, longitude, ...fields }
  // The function runs inside the page and cannot see local variables, so the provider and the fix
  // are passed as an argument.
  return page.evaluate(({ provider, fix }) => activeFakePhone!.reportPosition(provider, fix), { provider, fix })
}

async function expectDotAt(page: Page, at: XY) {
  await dot(page).waitFor()
  // The box is measured from its top left corner, and the dot's point lies 25 pixels further in
  // both directions. A box at (100, 200) thus marks (125, 225), which must be less than 2 pixels
  // from the expected point.
  const [box, { x, y }] = await Promise.all([dot(page).boundingBox(), toScreen(page, at)])
  expect(Math.hypot(box!.x + 25 - x, box!.y + 25 - y)).toBeLessThan(2)
}

test('prompts once, registers the push token, shows the dot and follows it to another floor', async () => {
  const page = await openMap('ada')
  // The listener is registered before the prompts are answered, as the request may follow the last
  // answer at once.
  const tokenSent = page.waitForRequest(/firebase\/update\/user\/device/)
  await answerPrompt(page, 'Continue')
  await answerPrompt(page, 'Maybe Later')
  await tokenSent
  await expectScan(page, 'INFSOFT')

  await report(page, 'INFSOFT', 'fhq3', CORRIDOR)
  await expectDotAt(page, CORRIDOR)
  expect(await axeViolations(page)).toEqual([])

  // The map still shows floor 3, so a position on floor 5 must remove the dot. "Locate me" then
  // switches the floor and brings it back.
  await report(page, 'INFSOFT', 'fhq5', CORRIDOR)
  await dot(page).waitFor({ state: 'detached' })
  await press(page, 'Locate me')
  await page
    .locator('.location-popup')
    .getByText(/^5 Middle/)
    .waitFor()
  await dot(page).waitFor()

  await page.reload()
  // The pin shows that the map is ready again, so a prompt that has not come by now counts as not
  // repeated.
  await page.locator('.location-marker').waitFor()
  expect(await page.getByRole('dialog').count()).toBe(0)
})

test('Signify starts only after the camera prompt is answered', async () => {
  const page = await openMap('dan', {
    ...GRANTED,
    results: { camera: { value: { authorized: false, denied: false } } },
  })
  await page.getByText('Location via Lighting').waitFor()
  // Location is granted but the camera question is open, so no scan may have started. Declining
  // the camera must still let the scan begin.
  expect(await locatorCalls(page)()).toEqual([])
  await answerPrompt(page, 'Maybe Later')
  await expectScan(page, 'SIGNIFY')
  await report(page, 'SIGNIFY', 'fworks2', CORRIDOR)
  await expectDotAt(page, CORRIDOR)
})

test('corrects the heading arrow on a rotated plan, and hides the dot when Bluetooth is turned off', async () => {
  const page = await openMap('fay', GRANTED)
  await expectScan(page, 'POINTR')
  await report(page, 'POINTR', 'fbay10', CORRIDOR)
  await expectDotAt(page, CORRIDOR)
  // The expected angle is 125 - 35 - 7 = 83 degrees.
  await page.evaluate(() => activeFakePhone!.reportHeading(125))
  // The plan's top faces 35 degrees, so its right faces 125. The correction ignores that degrees of longitude are
  // shorter than those of latitude, which costs 7 degrees here.
  expect(await page.locator('.blue-dot-marker__arrow').getAttribute('style')).toContain('rotate(83deg)')

  await page.evaluate(() => activeFakePhone!.setSwitch('bluetooth', false))
  await dot(page).waitFor({ state: 'detached' })
  expect(await page.getByRole('button', { name: 'Locate me' }).count()).toBe(0)
})

test('outside the building, "Locate me" explains that there is no zone', async () => {
  const page = await openMap('ada', GRANTED)
  await expectScan(page, 'INFSOFT')
  // This point lies on the plan but in no zone, so there is nowhere to move the user.
  await report(page, 'INFSOFT', 'fhq3', { x: 2000, y: 3000 })
  await press(page, 'Locate me')
  await page.locator('#noZoneAtBlueDotToast').waitFor()
  expect(await dot(page).count()).toBe(0)
})

test('directions start at the device’s position, and the emergency button does not cover "Locate me"', async () => {
  const page = await openMap('ada', GRANTED)
  await expectScan(page, 'INFSOFT')
  // The position is on another floor than the map, so no dot appears. The "Locate me" button is
  // the sign that the report has arrived.
  await report(page, 'INFSOFT', 'fhq4', CORRIDOR)
  await page.getByRole('button', { name: 'Locate me' }).waitFor()
  await page.getByRole('link', { name: 'Go to Directions Page' }).click()
  expect(await page.getByRole('textbox', { name: 'From', exact: true }).inputValue()).toBe('Current Location')
  // A trial click runs Playwright's checks, including that the button itself would receive the
  // click, but does not press it. It fails if one button covers the other.
  for (const name of ['Locate me', 'Emergency Exit']) await page.getByRole('button', { name }).click({ trial: true })

  await page.getByRole('textbox', { name: 'To', exact: true }).fill('Oak 5')
  // The search term in the address shows that the input has been taken over before a result is
  // picked.
  await page.waitForURL(/term=/)
  const routeRequest = page.waitForRequest(/directions\/path/)
  await page.getByRole('button', { name: 'Oak 5', exact: true }).first().click()
  const origin = 'from_floor_id=fhq4&from_x=1000&from_y=1200'
  expect((await routeRequest).url()).toContain(origin)

  const exitRequest = page.waitForRequest(/directions\/exit/)
  await press(page, 'Emergency Exit')
  expect((await exitRequest).url()).toContain(origin)
})

test('declining the location prompt starts no scan, and still offers notifications', async () => {
  const page = await openMap('ada')
  await answerPrompt(page, 'Exit')
  await page.getByRole('button', { name: 'Turn On Notifications' }).waitFor()
  // The notification question comes after the location question, so by now a scan would have been
  // requested if the refusal had been ignored.
  expect(await locatorCalls(page)()).toEqual([])
})

test('refusing the system dialog starts no scan, and still registers the push token', async () => {
  // The user accepts the app's own prompt but refuses the system's. The push token request then
  // marks the end of the sequence, after which the list of scans can be checked.
  const page = await openMap('ada', { results: { requestLocation: { value: 'denied' } } })
  const tokenSent = page.waitForRequest(/firebase\/update\/user\/device/)
  await answerPrompt(page, 'Continue')
  await tokenSent
  expect(await locatorCalls(page)()).toEqual([])
})

test("home's auto-location row leads from no permission to active, and the mini-map shows the dot", async () => {
  const page = await building.visit(building.phoneApp(), {
    as: 'ada',
    viewport: PHONE,
    phoneScript: { device: { platform: 'Android' } },
  })
  await page.getByRole('button', { name: 'Enable Auto Location' }).click()
  await expectScan(page, 'INFSOFT')
  // The dot alone does not move the user. Pressing "Set location to auto" does, and the heading
  // then names the zone around this point.
  await report(page, 'INFSOFT', 'fhq3', { x: 500, y: 1100 })
  await page.getByRole('button', { name: 'Bluetooth Auto Location: Active' }).waitFor()
  await dot(page).waitFor()
  expect(await axeViolations(page)).toEqual([])

  await press(page, 'Set location to auto')
  await page.getByRole('heading', { name: 'Elm 3 - Floor 3' }).waitFor()
})

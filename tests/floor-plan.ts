import type { Locator, Page } from 'playwright'
import type { Id, XY } from '../src/base/records/common'

/** Where a point of the displayed floor is on the screen, once the page has slid in and the map has stopped panning. */
export const toScreen = (page: Page, at: XY): Promise<XY> =>
  page.locator('.leaflet-ground-pane svg').evaluate(async (sheet: SVGSVGElement, point) => {
    const nextFrame = () => new Promise(requestAnimationFrame)
    await nextFrame()
    do await nextFrame()
    while (document.querySelector('.leaflet-pan-anim') ?? sheet.closest('[class*=-enter-active]'))
    const { x, y } = new DOMPoint(point.x, point.y).matrixTransform(sheet.getScreenCTM()!)
    return { x, y }
  }, at)

/** Clicks a point of the displayed floor, which must be in view. */
export async function tapFloor(page: Page, at: XY) {
  const { x, y } = await toScreen(page, at)
  await page.mouse.click(x, y)
}

/** Clicks a desk, room or amenity. These take no pointer events themselves, so `Locator.click` would wait for ever. */
export const tapPlace = (place: Locator) => place.click({ force: true })

/** Displays another floor through the app's own service, so that callers do not depend on the map's controls. */
export const showFloor = (page: Page, buildingId: Id, floorId: Id) =>
  page.evaluate(`{
    const { provides } = document.querySelector('#app').__vue_app__._context
    const services = provides[Object.getOwnPropertySymbols(provides).find(key => key.description === 'services')]
    void services.CurrentLocationService.showFloor(${JSON.stringify(buildingId)}, ${JSON.stringify(floorId)})
  }`)

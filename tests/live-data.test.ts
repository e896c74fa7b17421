/*
 * Reads the running app's Pinia stores and calls its location service directly, to check data that
 * follows floor changes, moves and lost connections. `openApp` loads the page and leaves these
 * objects in the global `internals`, which later `page.evaluate` calls use. The tests poll the
 * stores, since updates reach them asynchronously.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { useBuilding } from './visit'

const building = useBuilding()

/** The app's stores and services, accessed directly. Most screens that show this data have their own tests. */
interface AppInternals {
  desks: {
    find(floorId: string, id: string): { events: { reservationId: string }[] } | undefined
    loaded(floorId: string): boolean
  }
  place: { currentLocation: Place; persistedLocation: Place }
  floor: { id: string }
  move: {
    setFloor(name: string): Promise<unknown>
    changeLocation(...to: [...names: string[], at: { x: number; y: number }, method: string]): Promise<unknown>
  }
}
interface Place {
  zoneID?: string
  building?: { id: string }
}
declare global {
  var internals: AppInternals
}

/**
 * Waits for the greeting before it reaches into the app, because the stores and services are
 * looked up once and must exist by then. A page that reloads loses `internals`.
 */
async function openApp(before?: (page: Page) => Promise<unknown>) {
  const page = await building.visit('/', { as: 'ada', ...(before ? { before } : {}) })
  await page.locator('.greeting').getByText('Birch House').waitFor()
  await page.evaluate(() => {
    interface Root extends Element {
      __vue_app__: {
        config: { globalProperties: { $pinia: { _s: Map<string, never> } } }
        _context: { provides: Record<symbol, { CurrentLocationService: AppInternals['move'] }> }
      }
    }
    // Vue puts the app instance on its root element, and Pinia keeps its stores by id in `_s`.
    // Both are internals of these libraries, so an upgrade can break this lookup.
    const app = document.querySelector<Root>('#app')!.__vue_app__
    const stores = app.config.globalProperties.$pinia._s
    const { provides } = app._context
    // The services are provided under a symbol that the page does not expose, so it is found by
    // its description. `Object.keys` would not list it.
    const services = Object.getOwnPropertySymbols(provides).find(({ description }) => description === 'services')!
    globalThis.internals = {
      desks: stores.get('desks')!,
      place: stores.get('currentLocation')!,
      floor: stores.get('currentFloor')!,
      move: provides[services]!.CurrentLocationService,
    }
  })
  return page
}

test('a booking made while the socket is disconnected appears after it reconnects', async () => {
  building.control.setTime('2026-12-21T09:00:00Z')
  const page = await openApp(page => page.clock.setSystemTime('2026-12-21T09:00:00Z'))
  const deskId = 'd-hq-3-2'
  const bookings = () =>
    page.evaluate(id => internals.desks.find('fhq3', id)?.events.map(({ reservationId }) => reservationId), deskId)
  // An empty list also proves that the desk has been loaded, since a missing desk gives
  // `undefined`. The connection is dropped only after that, so the booking cannot arrive with the
  // first load.
  await expect.poll(bookings).toEqual([])
  building.control.dropSockets('ada')
  const booked = building.control.book('bo', deskId, '2026-12-21T12:00:00Z', '2026-12-21T13:00:00Z')
  await expect.poll(bookings).toEqual([booked])
})

test('viewing other floors keeps the user’s zone, and caches desks only for own and viewed floor', async () => {
  const page = await openApp()
  const state = () =>
    page.evaluate(() => ({
      floor: internals.floor.id,
      own: internals.place.persistedLocation.zoneID,
      live: ['fhq1', 'fhq2', 'fhq3', 'fhq5'].filter(id => internals.desks.loaded(id)),
    }))
  const own = 'za-hq-3-5'
  await expect.poll(state).toEqual({ floor: 'fhq3', own, live: ['fhq3'] })
  await page.evaluate(async () => {
    // The floors are visited one after the other. Floors 1 and 2 must have left the cache by the
    // end, while floor 3 stays because it holds the user's own zone.
    for (const floor of ['1', '2', '5']) await internals.move.setFloor(floor)
  })
  await expect.poll(state).toEqual({ floor: 'fhq5', own, live: ['fhq3', 'fhq5'] })
  // The empty `then` drops the result, which `evaluate` would otherwise try to serialize and send
  // back.
  await page.evaluate(() => internals.move.setFloor('3').then(() => {}))
  await expect.poll(state).toEqual({ floor: 'fhq3', own, live: ['fhq3'] })
})

test('ignores a slow response for the previous building after the user moves to another', async () => {
  const page = await openApp()
  building.control.reply({ path: '/location_data/b-hq/', delay: 1500, times: 0 })
  const moved = await page.evaluate(async () => {
    // The first move is deliberately not awaited, so its delayed reply is still pending when the
    // second move starts. The 2500 ms below outlast the delay of 1500 ms, so the late reply has
    // had time to do harm before the state is read.
    void internals.move.changeLocation('hq', '5', 'za-hq-5-1', '5 North A', { x: 200, y: 200 }, 'search')
    await internals.move.changeLocation('works', '1', 'za-works-1-2', '1 North B', { x: 1200, y: 800 }, 'search')
    await new Promise(resolve => setTimeout(resolve, 2500))
    return [internals.floor.id, internals.place.currentLocation.zoneID, internals.place.currentLocation.building?.id]
  })
  expect(moved).toEqual(['fworks1', 'za-works-1-2', 'b-works'])
})

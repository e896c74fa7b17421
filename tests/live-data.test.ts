import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { useBuilding } from './visit'

const building = useBuilding()

/** The reservations that the page knows of a desk; undefined until it has the floor. */
const bookingsOf = (page: Page, deskId: string) =>
  page.evaluate(id => {
    interface Root extends Element {
      __vue_app__: { config: { globalProperties: { $pinia: { _s: Map<string, unknown> } } } }
    }
    const stores = document.querySelector<Root>('#app')!.__vue_app__.config.globalProperties.$pinia._s
    const desks = stores.get('desks') as {
      find: (floor: string, id: string) => { events: { reservationId: string }[] }
    }
    return desks.find('fhq3', id)?.events.map(({ reservationId }) => reservationId)
  }, deskId)

test('what is booked while the line is down shows once it is up again', async () => {
  building.control.setTime('2026-12-21T09:00:00Z')
  const page = await building.visit('/', {
    as: 'ada',
    before: page => page.clock.setSystemTime('2026-12-21T09:00:00Z'),
  })
  const deskId = 'd-hq-3-2'
  await expect.poll(() => bookingsOf(page, deskId), { timeout: 5000 }).toEqual([])
  building.control.dropSockets('ada')
  const booked = building.control.book('bo', deskId, '2026-12-21T12:00:00Z', '2026-12-21T13:00:00Z')
  await expect.poll(() => bookingsOf(page, deskId), { timeout: 10_000 }).toEqual([booked])
})

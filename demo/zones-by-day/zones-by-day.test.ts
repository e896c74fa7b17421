// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import type { ZoneList } from '../../src/base/records/bookings'
import { createDemoServer } from '../server'
import { as, ask } from '../test-client'

const { url, control, close } = await createDemoServer({ now: '2026-12-21T08:05:00Z' })
afterAll(close)

async function post(path: string, fields: Record<string, string>, user = 'ada') {
  const boundary = 'x'
  const parts = Object.entries(fields).map(
    ([name, value]) => `--x\r\nContent-Disposition: form-data; name="${name}"\r\n\r\n${value}\r\n`,
  )
  const headers = { ...as(control.session(user)), 'content-type': `multipart/form-data; boundary=${boundary}` }
  return await ask(url, path, { method: 'POST', headers, body: `${parts.join('')}--x--` })
}
const list = async (user: string, building = 'b-hq') =>
  JSON.parse(
    (await ask(url, `/bookable_zones/list/${building}/`, { headers: as(control.session(user)) })).text,
  ) as ZoneList

test('a place is taken once, seen by all and given back', async () => {
  const visitor = 'Ann|Lee|ann@x.io'
  const date = '2026-12-23'
  const before = (await list('bo')).bookings[date]!['bz-1']!.remaining_availability
  for (const [path, fields, status] of [
    ['/bookable_zones/reserve/bz-1/', { date }, 200],
    ['/bookable_zones/reserve/bz-1/', { date, visitor }, 200],
    ['/bookable_zones/reserve/bz-1/', { date, visitor }, 409],
    ['/bookable_zones/reserve/bz-2/', { date: '2026-12-22' }, 409],
    ['/bookable_zones/reserve/bz-3/', { date: '2026-12-24' }, 400],
    ['/bookable_zones/reserve/bz-9/', { date }, 404],
    ['/bookable_zones/cancel/', { reservation_id: 'r-none' }, 404],
  ] as const)
    expect([path, fields, (await post(path, fields)).status]).toEqual([path, fields, status])

  const own = (await list('ada')).bookings[date]!['bz-1']!
  expect(own).toMatchObject({ booked_by_current_user: true, reservations: [{}, { visitor }] })
  expect(own.reservations[0]).not.toHaveProperty('visitor')
  const others = (await list('bo')).bookings[date]!['bz-1']!
  expect(others).toEqual({ booked_by_current_user: false, remaining_availability: before - 2, reservations: [] })

  const { reservation_id } = own.reservations[0]!
  expect((await post('/bookable_zones/cancel/', { reservation_id }, 'bo')).status).toBe(404)
  expect((await post('/bookable_zones/cancel/', { reservation_id })).status).toBe(200)
  expect((await list('bo')).bookings[date]!['bz-1']!.remaining_availability).toBe(before - 1)
  expect(await list('ada', 'b-works')).toEqual({ bookable_zones: [], bookings: {} })
})

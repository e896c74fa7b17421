/*
 * Drives the bookable zone routes through one demo world, whose clock starts on 2026-12-21. The
 * requests share that world and build on each other, so their order matters: the cancellations
 * need the places reserved before them.
 */
import { expect, test } from 'vitest'
import type { ZoneList } from '../../src/base/records/bookings'
import { multipart, openDemo } from '../test-client'

const { send } = await openDemo({ now: '2026-12-21T08:05:00Z' })

const post = (path: string, fields: Record<string, string>, user = 'ada') =>
  send(user, `POST /bookable_zones/${path}/`, multipart(fields))
const list = async (user: string, building = 'b-hq') =>
  (await send<ZoneList>(user, `GET /bookable_zones/list/${building}/`)).body

test('reserving and cancelling a place updates availability for all users, and invalid requests are rejected', async () => {
  const visitor = 'Ann|Lee|ann@x.io'
  const date = '2026-12-23'
  const before = (await list('bo')).bookings[date]!['bz-1']!.remaining_availability
  // The second visitor request repeats the first, hence 409. bz-2 is full on the 22nd, and bz-3
  // can be booked for three days, the 21st to the 23rd, so the 24th gives 400.
  for (const [path, fields, status] of [
    ['reserve/bz-1', { date }, 200],
    ['reserve/bz-1', { date, visitor }, 200],
    ['reserve/bz-1', { date, visitor }, 409],
    ['reserve/bz-2', { date: '2026-12-22' }, 409],
    ['reserve/bz-3', { date: '2026-12-24' }, 400],
    ['reserve/bz-9', { date }, 404],
    ['cancel', { reservation_id: 'r-none' }, 404],
  ] as const)
    expect([path, fields, (await post(path, fields)).status]).toEqual([path, fields, status])

  const own = (await list('ada')).bookings[date]!['bz-1']!
  expect(own).toMatchObject({ booked_by_current_user: true, reservations: [{}, { visitor }] })
  // The user's own place has no visitor key at all, while the second place carries the text that
  // was sent.
  expect(own.reservations[0]).not.toHaveProperty('visitor')
  const others = (await list('bo')).bookings[date]!['bz-1']!
  expect(others).toEqual({ booked_by_current_user: false, remaining_availability: before - 2, reservations: [] })

  const { reservation_id } = own.reservations[0]!
  // Another user's reservation gives the same 404 as an unknown one.
  expect((await post('cancel', { reservation_id }, 'bo')).status).toBe(404)
  expect((await post('cancel', { reservation_id })).status).toBe(200)
  expect((await list('bo')).bookings[date]!['bz-1']!.remaining_availability).toBe(before - 1)
  expect(await list('ada', 'b-works')).toEqual({ bookable_zones: [], bookings: {} })
})

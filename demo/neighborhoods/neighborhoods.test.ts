/*
 * Checks the neighborhood list and the availability count through one demo that both tests share,
 * so a booking made in one stays in place for the other.
 */
import { expect, test } from 'vitest'
import type { Neighborhood } from '../../src/base/records/map'
import { openDemo } from '../test-client'

const { control, send } = await openDemo({ now: '2026-12-21T09:00:00Z' })
/**
 * Reads as the user `ada` and returns only the body. `T` is the caller's claim about its shape and
 * is not checked.
 */
const read = async <T>(path: string) => (await send<T>('ada', `GET ${path}`)).body

test('lists the neighborhoods of a floor with their rooms and desks, and none for the campus site', async () => {
  const found = await read<Neighborhood[]>('/building/hq/floor/3/neighborhoods/')
  expect(found.map(({ id, name, color, items }) => [id, name, color, items.length])).toEqual([
    ['n-hq-3-1', 'Meadow', '#d9ecc4', 69],
    ['n-hq-3-2', 'Brook', 'bfe3e0', 66],
    ['n-hq-3-3', 'Grove', '#fadfc6', 66],
    ['n-hq-3-4', 'Moor', '', 60],
  ])
  // The polygon lists x,y corners in order around a rectangle from 40,900 to 325,1140.
  expect(found[0]!.items[0]).toEqual({ type: 'room', shape: 'rect', polygon: '40,900,325,900,325,1140,40,1140' })
  expect(await read('/building/park/floor/Site/neighborhoods/')).toEqual([])
})

test('a booking reduces the free desks of its neighborhood only while it lasts', async () => {
  const freeDesks = async (time: string) => {
    const path = `/neighborhood/availability/?neighborhood=n-works-1-1&time=${Date.parse(time)}`
    return (await read<{ desks: { availability: { available: number } } }>(path)).desks.availability.available
  }
  // The two times are the limits of the booking and also the moments probed. The end is exclusive:
  // at 12:00 the desk counts as free again.
  const saturday = ['2026-12-26T10:00:00Z', '2026-12-26T12:00:00Z'] as const
  const before = await freeDesks(saturday[0])
  control.book('bo', 'd-works-1-1', ...saturday)
  expect([await freeDesks(saturday[0]), await freeDesks(saturday[1])]).toEqual([before - 1, before])
})

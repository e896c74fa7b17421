/*
 * Checks that reserved characters in floor names and ids survive the trip into a URL, and that a
 * null entry is dropped from a floor's list.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { neighborhoodsApi } from './neighborhoods-api'

test('names of floors and ids arrive as they are', async () => {
  const counts = { availability: { available: 1, total: 2 } }
  // The keys hold the escaped form: `3/#4` must arrive as `3%2F%234`, or its slash would split the
  // path.
  fakeServer({
    'GET /building/hq/floor/3%2F%234/neighborhoods/': [{ id: 'n1' }, null],
    'GET /neighborhood/availability/?neighborhood=n%261': { rooms: counts, desks: counts },
    'GET /neighborhood/availability/?neighborhood=n1&time=5': { rooms: counts, desks: counts },
  })
  expect(await neighborhoodsApi.getFloor('hq', '3/#4')).toEqual([{ id: 'n1' }])
  expect(await neighborhoodsApi.getAvailability('n&1')).toMatchObject({ desks: counts })
  expect(await neighborhoodsApi.getAvailability('n1', 5)).toMatchObject({ rooms: counts })
})

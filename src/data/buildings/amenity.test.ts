/*
 * Runs `Amenity.fetch` against a fake server that knows one complete and one incomplete amenity,
 * and checks the flattened result and both kinds of rejection.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { Amenity } from './amenity'

test('Amenity.fetch flattens the response, and rejects missing coordinates and an empty id', async () => {
  // The `#` has to arrive encoded, since a plain one would begin the URL's fragment.
  const { requests } = fakeServer({
    'GET /v1/amenities/a%231': {
      id: 'a#1',
      coords: { x: 1, y: 2 },
      kind: { code: 'gym', name: 'Gym' },
      hours: '8–20',
      image: { url: null },
      links: [null, { url: '/plan', title: null }],
    },
    'GET /v1/amenities/a2': { id: 'a2', kind: { code: 'gym', name: 'Gym' } },
  })
  const gym = { id: 'a#1', x: 1, y: 2, kind: 'gym', kindText: 'Gym', hours: '8–20', imageFullUrl: '' }
  expect(await Amenity.fetch('a#1')).toEqual({ ...gym, links: [{ url: '/plan', title: '' }] })
  await expect(Amenity.fetch('a2')).rejects.toThrow()
  await expect(Amenity.fetch('')).rejects.toThrow('invalid id')
  // The empty id is refused before anything is sent.
  expect(requests).toHaveLength(2)
})

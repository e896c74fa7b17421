/*
 * Checks what `placeAt` finds on one small plan, and which of the zones found `getPreferredZone`
 * picks. Each probe lies on the diagonal x = y, so a single number names a point.
 */
import { expect, test } from 'vitest'
import type { Floor } from '../../data/buildings/location-data'
import { getPreferredZone, placeAt } from './place-at'

const ring = (from: number, to: number) => [[from, from], [to, from], [to, to], [from, to], [from, from]] // prettier-ignore
const shape = (...coordinates: number[][][]) => ({ type: 'Polygon', coordinates })
/**
 * The `unclosed` zone follows `ring` and has the same mode, so it would win at 20 and 80 if its
 * malformed shape counted.
 */
const floor = {
  marker_scaling_factor: 0.1,
  locations: {
    air: [
      { mode: 'air', zoneID: 'ring', shape: shape(ring(0, 300), ring(100, 200)) },
      { mode: 'air', zoneID: 'unclosed', shape: shape(ring(0, 900).slice(0, 4)) },
      { mode: 'air', zoneID: 'not drawn' },
    ],
    room: [{ mode: 'room', zoneID: 'room', shape: shape(ring(0, 50)) }],
  },
  amenities: [{ id: 'printer', x: 500, y: 500, radius: 20 }],
  buildingLinks: [{ to: { buildingId: 'annex' }, shape: shape(ring(600, 700)) }],
} as unknown as Floor
const find = (xy: number) => placeAt({ x: xy, y: xy }, floor, [{ id: 'desk', x: 400, y: 400 }])

test.each([
  ['in the user’s mode', 20, 'air', 'ring'],
  ['where the user’s mode has no zone', 20, 'light', 'room'],
  ['outside rooms', 80, undefined, 'ring'],
  ['in the hole of a zone', 150, 'air', undefined],
] as const)('selects the right zone %s', (_, xy, mode, zoneId) => {
  expect(getPreferredZone(find(xy), mode)?.zoneID).toBe(zoneId)
})

test('finds desks within their square, amenities within their radius, and building links', () => {
  // The desk's square includes a point 15 away on both axes, but not 16.
  expect([415, 416].map(xy => find(xy).deskId)).toEqual(['desk', undefined])
  // An offset of 14 on both axes is a distance of 19.8, inside the radius of 20; 15 gives 21.2.
  expect([514, 515].map(xy => find(xy).amenity?.id)).toEqual(['printer', undefined])
  expect(find(650).linkedBuildingId).toBe('annex')
})

/*
 * Runs small hand-made building replies through readBuildings and normalizeLocationData and checks
 * which floors and zones come out, with and without rooms. Further tests cover the conversion
 * between map coordinates and floor pixels, and the choice of a point inside a zone outline. The
 * helpers at the top supply the replies and outlines.
 */
import { expect, test } from 'vitest'
import { getFloorDirection, toFloorPixel, toLatLng } from './floor-coordinates'
import { defaultFloorOf, normalizeLocationData } from './location-data'
import { readBuildings } from './location-data-api'
import { nearCenterOnPolygon } from './zone-shape'

const building = (floors: object[]) => {
  // The entry with only an id comes first, so index 0 is b-hq only as long as readBuildings drops
  // that entry and keeps the other.
  return readBuildings({ buildings: [{ id: 'broken' }, { id: 'b-hq', shortname: 'hq', floors }] })[0]!
}
/**
 * Repeats the first point at the end, because a GeoJSON ring must be closed.
 */
const shape = (...outline: number[][]) => ({ type: 'Polygon' as const, coordinates: [[...outline, outline[0]!]] })
const area = shape([0, 0], [9, 0], [9, 9])
const air = (feedbackOnly: boolean) => ({ zoneID: `za-${feedbackOnly}`, shape: area, feedbackOnly })
const zones = { air: [air(true), air(false)], light: [], room: [{ zoneID: 'zr-1', shape: area, isBookable: true }, {}] }

test('keeps only floors that have zones or building links', () => {
  const { floors } = normalizeLocationData(
    building([
      { id: 'f10', name: '10', locations: zones, marker_scaling_factor: 0.2 },
      { id: 'f9', name: '9', locations: { air: [air(true)], light: null } },
      { id: 'f8', name: '8', locations: { air: [] } },
      { id: 'site', name: 'Site', buildingLinks: [{ id: 'link' }] },
      { id: 'nameless', locations: zones },
    ]),
    false,
  )
  const summary = floors.map(floor => [floor.name, floor.allFeedbackOnly, floor.marker_scaling_factor])
  // f8 goes because its only mode is empty, and the floor without a name does not come through
  // either. Site has no air zones, yet counts as feedback-only because every() is true for an
  // empty list. A missing scaling factor becomes 0.1.
  expect(summary).toEqual([
    ['10', false, 0.2],
    ['9', true, 0.1],
    ['Site', true, 0.1],
  ])
  expect(floors[0]!.locationHash['zr-1']).toMatchObject({ mode: 'room', floorId: 'f10', buildingId: 'b-hq' })
})

test.each([undefined, null, { x: 9 }])('keeps a floor whose size is %j, with an empty plan', mapDimensions => {
  const { floors } = building([{ id: 'f1', name: '1', locations: zones, mapDimensions }])
  expect(floors[0]?.mapDimensions).toEqual({ x: 0, y: 0 })
})

test('reads a numeric zone name as text', () => {
  const { floors } = building([{ id: 'f1', name: '1', locations: { room: [{ zoneID: 'zr-1', zoneName: 101 }] } }])
  expect(floors[0]?.locations.room?.[0]?.zoneName).toBe('101')
})

test('hideRooms drops rooms and floors that have only rooms', () => {
  const floors = [
    { id: 'f1', name: '1', locations: { room: zones.room } },
    { id: 'f2', name: '2', locations: zones },
  ]
  const [all, roomless] = [false, true].map(hideRooms => normalizeLocationData(building(floors), hideRooms))
  expect([all!.hasBookableRooms, defaultFloorOf(all!)!.name]).toEqual([true, '1'])
  expect([roomless!.hasBookableRooms, defaultFloorOf(roomless!)!.name]).toEqual([false, '2'])
  // A plain object would find the inherited Object.prototype.constructor here and report a floor
  // that does not exist.
  expect(roomless!.floorHash['constructor']).toBeUndefined()
})

test('converts between latitude and longitude and floor pixels', () => {
  // Rotated by 90 degrees: x runs south, y runs west.
  const plan = [
    [-0.001, 0],
    [0, -0.002],
    [52, 13],
  ]
  // Each pixel of x adds -0.001 to the latitude and each pixel of y adds -0.002 to the longitude,
  // starting from 52 and 13: 52 - 0.1 = 51.9 and 13 - 0.4 = 12.6.
  const { x, y } = toFloorPixel(plan, { lat: 51.9, lng: 12.6 })!
  expect([x, y].map(Math.round)).toEqual([100, 200])
  expect(toLatLng(plan, { x: 100, y: 200 })).toEqual({ lat: 51.9, lng: 12.6 })
  expect(getFloorDirection(plan)).toBe(-90)
  expect(toFloorPixel(plan, { lat: 0, lng: 0 }), 'a device without a position').toBeUndefined()
  expect([toFloorPixel(undefined, { lat: 1, lng: 1 }), getFloorDirection(undefined)]).toEqual([undefined, 0])
})

test.each([
  ['a box', shape([0, 0], [10, 0], [10, 20], [0, 20]), { x: 5, y: 10 }],
  // The centroid lies in the gap; the first point found inside is directly to its right.
  ['a U', shape([0, 0], [30, 0], [30, 30], [20, 30], [20, 10], [10, 10], [10, 30], [0, 30]), { x: 21, y: 13.571 }],
])('nearCenterOnPolygon returns a point inside %s', (_, zone, { x, y }) => {
  const middle = nearCenterOnPolygon(zone)
  expect(middle.x).toBeCloseTo(x)
  expect(middle.y).toBeCloseTo(y)
})

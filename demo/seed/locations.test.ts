/*
 * Checks the generated locations: ids must not repeat across buildings, planned desks and room
 * doors must fall in air zones, and zonesAt must respect notches and holes.
 */
import { expect, test } from 'vitest'
import { locations, zones, zonesAt } from './locations'
import { planFloor } from './floor-plan'

test('ids are unique, and every desk and room door is in an air zone', () => {
  const ids = locations.flatMap(({ floors }) =>
    floors.flatMap(floor => [
      ...Object.values(floor.locations)
        .flat()
        .map(zone => zone.zoneID),
      ...floor.amenities.map(a => a.id),
    ]),
  )
  expect(new Set(ids).size).toBe(ids.length)
  for (const { floors } of locations)
    for (const floor of floors.filter(({ locations }) => locations.air)) {
      // 250 is under the dense limit of 256, so this plans loose benches in one wing, whatever the
      // floor's own desk count.
      const { desks, rooms } = planFloor(floor.mapDimensions.x === 4000 ? 4000 : 2280, 250)
      for (const [x, y] of [...desks, ...rooms.map(({ door }) => door)])
        expect(zonesAt(floor, { x, y }).air).toBeDefined()
    }
})

test('tells a concave zone apart from the zone in its notch', () => {
  const { floor } = zones.get('za-works-1-1')!
  // A bounding-box test could wrongly give this point to za-works-1-1, whose outline bends around
  // it.
  expect(zonesAt(floor, { x: 570, y: 450 }).air).toBe('za-works-1-7')
  expect(zonesAt(floor, { x: 1000, y: 450 }).air).toBe('za-works-1-1')
})

test('a hole is no part of the zone around it', () => {
  const { floor } = zones.get('za-works-2-1')!
  expect(zonesAt(floor, { x: 570, y: 450 }).air).toBe('za-works-2-7')
  expect(zonesAt(floor, { x: 200, y: 450 }).air).toBe('za-works-2-1')
})

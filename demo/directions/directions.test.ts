/*
 * Checks the directions endpoints end to end, from the query string to the waypoints in the reply.
 * Whole routes are compared as short texts, so a failure shows which turn, floor or edge differs.
 * Separate tests cover requests without a route and the totals and campus coordinates that the
 * texts leave out.
 */
import { expect, test } from 'vitest'
import type { Route } from '../../src/base/records/map'
import { openDemo } from '../test-client'

const { send } = await openDemo()

const get = (path: string) => send<Route>('ada', `GET /v1/directions/${path}`)

/** Formats a route as "3: 1150,224 > 1150,350 lift | 4: …": each floor's waypoints, with the edge that follows each. */
function toText({ buildings }: Route): string {
  // The last waypoint of a route has no next edge and is shown as a dot.
  const symbols = { WaylineKind: '>', ElevatorWaylineKind: 'lift', StairsWaylineKind: 'stairs' }
  return buildings
    .flatMap(({ floors }) => floors)
    .map(({ floorName, waypoints }) => {
      const turns = waypoints.map(({ x, y, nextEdgeType }) => `${x},${y} ${nextEdgeType ? symbols[nextEdgeType] : '.'}`)
      return `${floorName}: ${turns.join(' ')}`
    })
    .join(' | ')
}

/**
 * This point lies in no room, so routes start exactly here. OAK lies inside a room, which is why
 * its routes start at the door, 100,1140.
 */
const DESK = 'from_floor_id=fhq3&from_x=1150&from_y=224'
const OAK = 'from_floor_id=fhq3&from_x=120&from_y=1000'

// Expected texts hold only turns, ends and floor changes. In the lift case the lift door at
// 1820,1140 is missing because the walk passes straight through it into the cabin at 1820,1020.
// Floor 2 in the exit case has a single waypoint, since the stairs continue from where they
// arrive.
test.each([
  [
    'along the corridors of a floor',
    `path?${DESK}&to_floor_id=fhq3&to_x=3754&to_y=2176&accessibility=0`,
    '3: 1150,224 > 1150,350 > 3000,350 > 3000,2050 > 3754,2050 > 3754,2176 .',
  ],
  [
    'one floor up by the stairs',
    `path?${DESK}&to_floor_id=fhq4&to_x=1150&to_y=224&accessibility=0`,
    '3: 1150,224 > 1150,350 > 1000,350 > 1000,1200 > 2060,1200 > 2060,1140 stairs | ' +
      '4: 2060,1140 > 2060,1200 > 1000,1200 > 1000,350 > 1150,350 > 1150,224 .',
  ],
  [
    'one floor up without steps, from the door of a room',
    `path?${OAK}&to_floor_id=fhq4&to_x=120&to_y=1000&accessibility=100`,
    '3: 100,1140 > 100,1200 > 1820,1200 > 1820,1020 lift | 4: 1820,1020 > 1820,1200 > 100,1200 > 100,1140 .',
  ],
  [
    'across the campus',
    'path?from_floor_id=fworks1&from_x=2000&from_y=2100&to_floor_id=fpav1&to_x=2000&to_y=2100&accessibility=0',
    '1: 2000,2100 > 2000,2340 > | Site: 1700,668 > 1700,900 > 2350,900 > 2350,668 > | ' +
      'Hall & Garden #1: 2000,2340 > 2000,2100 .',
  ],
  [
    'to the nearest exit, never by lift',
    `exit?${OAK}`,
    '3: 100,1140 > 100,1200 > 2060,1200 > 2060,1140 stairs | 2: 2060,1140 stairs | ' +
      '1: 2060,1140 > 2060,1200 > 2000,1200 > 2000,2340 .',
  ],
])('finds a route %s', async (_, request, expected) => {
  expect(toText((await get(request)).body)).toBe(expected)
})

// Each case fails at a different point: no links lead to another campus, an unknown floor gives no
// end point, and the campus site has no exits to aim for.
test.each([
  ['to another city', `path?${DESK}&to_floor_id=fbay2&to_x=500&to_y=500&accessibility=0`],
  ['to an unknown floor', `path?${DESK}&to_floor_id=fhq9&to_x=500&to_y=500&accessibility=0`],
  ['to an exit from the campus site', 'exit?from_floor_id=fparksite&from_x=500&from_y=900'],
])('responds with 404 for a route %s', async (_, request) => {
  expect(await get(request)).toMatchObject({ status: 404, body: { code: 5 } })
})

test('a route includes distance, travel time and campus coordinates', async () => {
  // The walk is 126 floor units straight down. Both totals are rounded; 4 metres at 1.3 metres per
  // second take about 3 seconds.
  const { body } = await get(`path?${DESK}&to_floor_id=fhq3&to_x=1150&to_y=350&accessibility=0`)
  // The empty object still matters: arrays must match in length, so it demands exactly two
  // waypoints.
  expect(body).toMatchObject({
    totalDistance: 4,
    totalTravelTime: 3,
    buildings: [{ obfuscatedId: 'b-hq', floors: [{ waypoints: [{ campus: { x: 530, y: 244.8 } }, {}] }] }],
  })
})

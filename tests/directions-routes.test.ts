/*
 * Checks, without a browser, how a route from the demo server becomes the legs and markers that
 * the map draws. `fetchPath` requests a route, normalizes it and annotates its buildings; the
 * tests then pass the result to the drawing functions and compare the outcome. One demo, opened as
 * the module loads, serves both tests.
 */
import { expect, test } from 'vitest'
import { openDemo } from '../demo/test-client'
import type { Route } from '../src/base/records/map'
import {
  annotatePathBuildings,
  normalizeDirectionsPath,
  type FindBuilding,
} from '../src/data/directions/directions-path'
import { drawLeg, drawOverview, getBuildingHops } from '../src/map/directions/route/route-drawing'

const { send } = await openDemo()

const CAMPUS = { id: 'fparksite', buildingId: 'b-park' }
/**
 * Stands in for the building lookup: `b-park` is the campus, and whatever ID is asked for is said
 * to belong to it.
 */
const findBuilding: FindBuilding = id => ({
  isCampus: id === CAMPUS.buildingId,
  campusBuildingId: CAMPUS.buildingId,
  center: '',
  floors: [CAMPUS],
})
const FROM = { x: 1151, y: 177 }
const TO = { x: 621, y: 91 }

/** The demo building's route from floor 3 of Birch House to a floor, or to the exit. */
async function fetchPath(toFloor: string, accessibility = 0) {
  const isEmergencyExit = toFloor === 'exit'
  const from = `from_floor_id=fhq3&from_x=${FROM.x}&from_y=${FROM.y}`
  const to = `to_floor_id=${toFloor}&to_x=${TO.x}&to_y=${TO.y}&accessibility=${accessibility}`
  const { body } = await send<Route>(
    'ada',
    `GET /v1/directions/${isEmergencyExit ? `exit?${from}` : `path?${from}&${to}`}`,
  )
  // An exit route has no chosen destination, so `TO` is withheld and the route ends at the exit
  // instead.
  const path = normalizeDirectionsPath(body, FROM, isEmergencyExit ? undefined : TO)
  return { ...annotatePathBuildings(path, findBuilding), isEmergencyExit }
}

test.each([
  ['fhq3', 0, 'fhq3', ['fhq3: pin']],
  ['fhq4', 0, 'fhq3', ['fhq3: stairs', 'fhq4: stairs pin']],
  ['fhq6', 100, 'fhq3', ['fhq3: elevator', 'fhq6: elevator pin']],
  ['exit', 0, 'fhq3', ['fhq3: stairs', 'fhq1: stairs evac']],
  ['fworks1', 100, CAMPUS.id, ['fhq3: elevator', 'fhq1: elevator exit', 'fparksite: exit enter', 'fworks1: enter pin']],
])('cuts the route to %s with accessibility %i into legs with markers', async (to, accessibility, overview, legs) => {
  const path = await fetchPath(to, accessibility)
  // A floor that is merely passed on the stairs or in the elevator gets no leg: the route to
  // `exit` has legs for `fhq3` and `fhq1`, with nothing between them.
  const kinds = path.floors.map(
    leg =>
      `${leg.id}: ${drawLeg(path, leg)
        .steps.map(({ kind }) => kind)
        .join(' ')}`,
  )
  expect(kinds).toEqual(legs)
  expect(path.overviewFloor.id).toBe(overview)
  expect(path.floors[0]!.waypoints[0]).toMatchObject(FROM)
  const end = path.floors.at(-1)!.waypoints.at(-1)!
  expect(end.x === TO.x && end.y === TO.y).toBe(to !== 'exit')
})

test('the campus overview starts and ends at the nearest waypoints that have a campus point', async () => {
  const path = await fetchPath('fworks1')
  const leg = path.floors.find(({ id }) => id === CAMPUS.id)
  const drawing = drawOverview(path, leg, getBuildingHops(path, CAMPUS))
  expect(drawing.hops).toHaveLength(2)
  // Waypoints may lack a campus point, so the expected ends are searched for from the outside
  // inwards.
  expect(drawing.pathStart).toEqual(path.floors[0]!.waypoints.find(({ campus }) => campus)!.campus)
  expect(drawing.pathEndPin).toEqual(path.floors.at(-1)!.waypoints.findLast(({ campus }) => campus)!.campus)
})
